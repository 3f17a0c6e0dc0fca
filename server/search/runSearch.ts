import type { Collection as EntityKind, SearchInput, SearchType } from 'qv-core/graphql/generated/schemaTypes'
import { wordsOf } from 'qv-core/rules/searchText'
import { findEntity } from '../api/entity'
import { canFindCard, canViewComment, isContentHidden, type Viewer } from '../permissions'
import { users } from '../store/records'
import { scopesFor } from './scope'
import { find, type Kind, type Question, withSimilar } from './searchIndex'

const DEFAULT_PAGE = 10
const MAX_PAGE = 50
/** The first character of a cursor if the search was repeated with similar words. */
const SIMILAR = '~'
/** How many matches of one kind are checked, at most, to find those that the viewer may see. */
const MAX_EXAMINED = 2000

const kinds: Record<SearchType, Kind[]> = {
  USER: ['USER'],
  GROUP: ['GROUP'],
  COLLECTION: ['COLLECTION', 'CHAPTER'],
  CHAPTER: ['CHAPTER'],
  POST: ['POST'],
  PROMPT: ['PROMPT'],
  COMMENT: ['COMMENT'],
  MESSAGE: ['MESSAGE'],
}

const cardKinds: Kind[] = ['COLLECTION', 'CHAPTER', 'POST', 'PROMPT']
const entityKind = (kind: Kind) => (cardKinds.includes(kind) ? 'CONTENT_CARD' : kind) as EntityKind

export interface Hit {
  /** The type as the client knows it. */
  type: string
  entity: NonNullable<ReturnType<typeof findEntity>>
}

/** Leaves out content by people who are suspended or hidden from the viewer. */
function isListed(viewer: Viewer, entity: Hit['entity']): boolean {
  if ('url' in entity) return canFindCard(viewer, entity)
  if ('stream' in entity) return canViewComment(viewer, entity)
  const speaker = 'text' in entity ? users.get(entity.author) : undefined
  return !speaker || !isContentHidden(viewer, speaker)
}

function* hitsOf(viewer: Viewer, type: SearchType, words: Question['words'], scopes: SearchInput['scopes']): Generator<Hit> {
  for (const kind of kinds[type]) {
    for (const { places, holds } of scopesFor(viewer, kind, scopes)) {
      let examined = 0
      for (const id of find({ kind, words, places })) {
        if (examined++ === MAX_EXAMINED) break
        const entity = !holds || holds(id) ? findEntity(viewer, entityKind(kind), id) : null
        if (entity && isListed(viewer, entity))
          yield { type: kind === 'PROMPT' || !cardKinds.includes(kind) ? kind : 'CONTENTCARD', entity }
      }
    }
  }
}

/** Takes one item from each list in turn, so that the first page shows something of every type. */
function* interleave<Item>(lists: Generator<Item>[]): Generator<Item> {
  let open = lists
  while (open.length > 0) {
    const still: Generator<Item>[] = []
    for (const list of open) {
      const { done, value } = list.next()
      if (done) continue
      yield value
      still.push(list)
    }
    open = still
  }
}

export function runSearch(viewer: Viewer, { text, limit, cursor, scopes, filters }: SearchInput) {
  const wanted = new Set((filters ?? []).flatMap((type) => type ?? []))
  const types = wanted.size > 0 ? [...wanted] : (Object.keys(kinds) as SearchType[])
  // Collections include chapters.
  const distinct = types.filter((type) => type !== 'CHAPTER' || !types.includes('COLLECTION'))

  const size = Math.min(Math.max(limit ?? DEFAULT_PAGE, 1), MAX_PAGE)
  const start = Number(cursor?.replace(SIMILAR, '')) || 0
  function pageOf(words: Question['words'], mark: string) {
    const hits: Hit[] = []
    let position = 0
    for (const hit of interleave(distinct.map((type) => hitsOf(viewer, type, words, scopes)))) {
      if (position++ < start) continue
      if (hits.length === size) return { hits, hasMore: true, cursor: `${mark}${start + size}` }
      hits.push(hit)
    }
    return { hits, hasMore: false, cursor: null }
  }
  const words = wordsOf(text)
  const exact = cursor?.startsWith(SIMILAR)
    ? undefined
    : pageOf(
        words.map((word) => [word]),
        '',
      )
  return exact && (start > 0 || exact.hits.length > 0) ? exact : pageOf(withSimilar(words), SIMILAR)
}
