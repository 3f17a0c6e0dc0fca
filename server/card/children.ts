import { cardSpan } from '../event/eventLists'
import { lookUp } from '../input/lookUp'
import { filterValues } from '../input/withoutNulls'
import { canFindCard, type Viewer } from '../permissions'
import { type Page, pageOf, type WalkOptions } from '../store/collection'
import { type CardRecord, cards } from '../store/records'
import { CONTAINER_TYPES, findCards, isContainer } from './card'
import { taggedWith } from './tags'
import { notVotedBy } from './votes'

const ORDERS: Record<string, string> = {
  live: '-published',
  oldestFirst: 'published',
  az: 'title',
  archived: 'title',
  top: '-rank',
  leaderboard: '-rank',
  ordered: '-rankOrder',
  custom: '-rankOrder',
  reverseOrder: 'rankOrder',
}

export const sortOrder = (sortType: string | null | undefined) => lookUp(ORDERS, sortType) ?? '-published'

/** An SQL condition with its parameters. */
export interface Condition {
  sql: string
  values: (string | number)[]
}

export const allOf = (...conditions: (Condition | undefined)[]): Condition => {
  const defined = conditions.filter((each) => each !== undefined)
  return { sql: defined.map(({ sql }) => `(${sql})`).join(' AND ') || '1', values: defined.flatMap(({ values }) => values) }
}

export const isIn = (column: string, list: readonly string[]): Condition => ({
  sql: `"${column}" IN (SELECT value FROM json_each(?))`,
  values: [JSON.stringify(list)],
})

/** Excludes the cards of suspended accounts in the query, so that `canFindCard` has fewer to check. */
export const BY_ACTIVE_ACCOUNTS: Condition = { sql: "coalesce(author, '') NOT IN (SELECT _id FROM users WHERE isShut = 1)", values: [] }

/** The given cards and all containers below them. Together they are the parents of all posts below the given cards. */
function containersWithin(tops: CardRecord[]): CardRecord[] {
  const found = [...tops]
  for (let level = tops; level.length > 0; found.push(...level))
    level = cards.list({ parent: level.map(({ _id }) => _id), type: CONTAINER_TYPES })
  return found
}

const idsOf = (list: CardRecord[]) => list.map(({ _id }) => _id)

export const below = (...tops: CardRecord[]) => isIn('parent', idsOf(containersWithin(tops)))

const ARE_POSTS: Condition = { sql: '"type" NOT IN (SELECT value FROM json_each(?))', values: [JSON.stringify(CONTAINER_TYPES)] }

export const countPosts = (parent: CardRecord) => cards.count({}, allOf(below(parent), ARE_POSTS))

interface FeedFilters {
  sortType?: string | null
  /** Tag ids. One matching tag is enough. */
  tags?: readonly (string | null | undefined)[] | null
}

/** The posts that a chapter collects from other containers or by their tags, in addition to its own. */
function postsFromElsewhere({ library_settings: settings }: CardRecord): Condition | undefined {
  const containers = findCards(settings?.cardAggregation)
  const tags = settings?.tagAggregation ?? []
  if (containers.length === 0 && tags.length === 0) return undefined
  const parts = [below(...containers), taggedWith(tags)]
  return { sql: parts.map(({ sql }) => sql).join(' OR '), values: parts.flatMap(({ values }) => values) }
}

function feedOf(viewer: Viewer, card: CardRecord, { sortType, tags }: FeedFilters): WalkOptions<CardRecord> {
  const aggregatedPosts = postsFromElsewhere(card)
  const tagIds = filterValues(tags)
  // Leave out containers: the client lists the chapters within a chapter separately.
  const postsOnly = card.type === 'chapter' || !isContainer(card) ? ARE_POSTS : undefined
  const condition = allOf(
    aggregatedPosts && { sql: `"parent" = ? OR ${aggregatedPosts.sql}`, values: [card._id, ...aggregatedPosts.values] },
    postsOnly,
    tagIds && taggedWith(tagIds),
    postsOnly && BY_ACTIVE_ACCOUNTS,
    sortType === 'vote' && viewer ? notVotedBy(viewer._id) : undefined,
  )
  return {
    where: { parent: aggregatedPosts ? undefined : card._id, isArchived: sortType === 'archived' },
    ...condition,
    order: sortOrder(sortType),
    filter: (each) => canFindCard(viewer, each),
  }
}

/** The upcoming events in a card, earliest first, or its past events, latest first. */
function eventsIn(viewer: Viewer, card: CardRecord, past: boolean): CardRecord[] {
  const { where, ...options } = feedOf(viewer, card, {})
  const now = Date.now()
  return [...cards.walk({ ...options, where: { ...where, type: ['event', 'group'] } })]
    .flatMap((each) => {
      const span = cardSpan(each)
      return span && span.end < now === past ? { each, at: span.start } : []
    })
    .sort((one, other) => (past ? other.at - one.at : one.at - other.at))
    .map(({ each }) => each)
}

export function feedPage(
  viewer: Viewer,
  card: CardRecord,
  filters: FeedFilters,
  limit?: number | null,
  cursor?: string | null,
): Page<CardRecord> {
  const { sortType } = filters
  if (sortType === 'upcoming' || sortType === 'past') return pageOf(eventsIn(viewer, card, sortType === 'past'), limit, cursor)
  return cards.page({ ...feedOf(viewer, card, filters), limit, cursor })
}

const MAX_CHILDREN = 200

/** Returns a part of the list, without reading what comes after it. */
export function slice<Item>(list: Iterable<Item>, limit: number | null | undefined, offset?: number | null): Item[] {
  const from = Math.max(offset ?? 0, 0)
  const size = Math.min(Math.max(limit ?? MAX_CHILDREN, 0), MAX_CHILDREN)
  const result: Item[] = []
  let index = 0
  if (size > 0)
    for (const item of list) {
      if (index++ >= from) result.push(item)
      if (result.length === size) break
    }
  return result
}

interface ChildrenFilters {
  sortType?: string | null
  types?: readonly (string | null | undefined)[] | null
  limit?: number | null
  offset?: number | null
  includeArchived?: boolean | null
}

/** All direct children of a card, in their manual order unless another one is requested. */
export function walkChildren(viewer: Viewer, card: CardRecord, { sortType, types, includeArchived }: ChildrenFilters) {
  const isManualOrder = !sortType || sortType === 'ordered' || sortType === 'custom'
  return cards.walk({
    where: {
      parent: card._id,
      type: filterValues(types),
      isArchived: sortType === 'archived' ? true : includeArchived ? undefined : false,
    },
    order: isManualOrder ? 'rankOrder' : sortOrder(sortType),
    filter: (each) => canFindCard(viewer, each),
  })
}

/** One page of a card's direct children. */
export const childrenOf = (viewer: Viewer, card: CardRecord, filters: ChildrenFilters): CardRecord[] =>
  slice(walkChildren(viewer, card, filters), filters.limit, filters.offset)
