import type { Collection as EntityKind, SearchInput, SearchType } from 'qv-core/graphql/generated/schemaTypes'
import { wordsOf } from 'qv-core/rules/searchText'
import { findEntity } from '../api/entity'
import { canFindCard, canViewComment, isContentHidden, type Viewer } from '../permissions'
import { users } from '../store/records'
import { scopesFor } from './scope'
import { find, type Kind, type Query, withSimilar } from './searchIndex'

const DEFAULT_PAGE = 10
const MAX_PAGE = 50
/** The first character of the cursor if the results are for similar words. */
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
  const author = 'text' in entity ? users.get(entity.author) : undefined
  return !author || !isContentHidden(viewer, author)
}

function* hitsOf(viewer: Viewer, type: SearchType, words: Query['words'], scopes: SearchInput['scopes']): Generator<Hit> {
  for (const kind of kinds[type]) {
    for (const { containers, includes } of scopesFor(viewer, kind, scopes)) {
      let examined = 0
      for (const id of find({ kind, words, containers })) {
        if (examined++ === MAX_EXAMINED) break
        const entity = !includes || includes(id) ? findEntity(viewer, entityKind(kind), id) : null
        if (entity && isListed(viewer, entity))
          yield { type: kind === 'PROMPT' || !cardKinds.includes(kind) ? kind : 'CONTENTCARD', entity }
      }
    }
  }
}

/** Takes one item from each list in turn, so that the first page shows something of every type. */
function* interleave<Item>(lists: Generator<Item>[]): Generator<Item> {
  let remaining = lists
  while (remaining.length > 0) {
    const unfinished: Generator<Item>[] = []
    for (const list of remaining) {
      const { done, value } = list.next()
      if (done) continue
      yield value
      unfinished.push(list)
    }
    remaining = unfinished
  }
}

export function runSearch(viewer: Viewer, { text, limit, cursor, scopes, filters }: SearchInput) {
  const chosen = new Set((filters ?? []).flatMap((type) => type ?? []))
  const types = chosen.size > 0 ? [...chosen] : (Object.keys(kinds) as SearchType[])
  // A search for collections finds chapters too, so don't list them twice.
  const distinct = types.filter((type) => type !== 'CHAPTER' || !types.includes('COLLECTION'))

  const size = Math.min(Math.max(limit ?? DEFAULT_PAGE, 1), MAX_PAGE)
  const start = Number(cursor?.replace(SIMILAR, '')) || 0
  function pageOf(words: Query['words'], cursorPrefix: string) {
    const hits: Hit[] = []
    let position = 0
    for (const hit of interleave(distinct.map((type) => hitsOf(viewer, type, words, scopes)))) {
      if (position++ < start) continue
      if (hits.length === size) return { hits, hasMore: true, cursor: `${cursorPrefix}${start + size}` }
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
