import { SearchType } from 'qv-core/graphql/generated/schemaTypes'
import type { RunSearchJobQuery } from 'qv-core/graphql/search/generated/queries'
import { CARD_BOOK, CARD_CHAPTER, CARD_LIBRARY, CARD_SHELF } from '../card/cardTypes'

type Response = NonNullable<RunSearchJobQuery['runSearchJob']>
type ListedHit = NonNullable<NonNullable<Response['results']>['results']>[number]
export type SearchEntity = NonNullable<ListedHit['entity']>
export type EntityOf<Kind extends SearchEntity['__typename']> = Extract<SearchEntity, { __typename: Kind }>
export interface SearchHit extends ListedHit {
  entity: SearchEntity
}

const COLLECTION_TYPES: readonly (string | null | undefined)[] = [CARD_LIBRARY, CARD_SHELF, CARD_BOOK, CARD_CHAPTER]

const ENTITY_TYPES = {
  User: SearchType.User,
  Group: SearchType.Group,
  Comment: SearchType.Comment,
  Message: SearchType.Message,
}

/** The type under which a result is shown. A chapter can be found by itself or by its prompt. */
export function getSearchResultType({ type, entity }: SearchHit) {
  if (entity.__typename !== 'ContentCard') return ENTITY_TYPES[entity.__typename]
  if (type === 'PROMPT') return SearchType.Prompt
  return COLLECTION_TYPES.includes(entity.type) ? SearchType.Collection : SearchType.Post
}

/** Leaves out groups that were found as cards, because the results also contain them as groups. */
const isShown = (hit: ListedHit): hit is SearchHit =>
  Boolean(hit.entity) && !(hit.type === 'CONTENTCARD' && hit.entity?.__typename === 'Group')

export const filterHits = (hits: readonly ListedHit[] | null | undefined, types: readonly SearchType[]) =>
  (hits ?? []).filter(isShown).filter((hit) => types.includes(getSearchResultType(hit)))
