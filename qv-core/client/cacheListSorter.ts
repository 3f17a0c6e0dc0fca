import type { FieldReadFunction } from '@apollo/client'

type ReadField = Parameters<FieldReadFunction>[1]['readField']

/** A sort key, with a dot for a field of a nested record. */
interface SortRule {
  key: string
  descending?: boolean
  asDate?: boolean
}

/** Rules by sort type. `other` applies to every sort type that isn't listed. */
type SortRules = { other: SortRule } & Record<string, SortRule>

const TITLE = { key: 'title' }
const FULL_NAME = { key: 'profile.full_name' }
const CREATED = { key: 'createdAt', asDate: true }
const RATING = { key: 'ratings_rank', descending: true }

const CARDS: SortRules = {
  top: RATING,
  leaderboard: RATING,
  live: { key: 'date.publish', descending: true, asDate: true },
  oldestFirst: { key: 'date.publish', asDate: true },
  ordered: { key: 'rankOrder', descending: true },
  reverseOrder: { key: 'rankOrder' },
  other: TITLE,
}
const GROUPS: SortRules = { live: CREATED, recentFirst: { key: 'currentUserLastActiveDate', asDate: true }, other: FULL_NAME }
const USERS: SortRules = { live: CREATED, other: FULL_NAME }
const COMMENTS: SortRules = { live: { key: 'publish', descending: true, asDate: true }, other: { key: 'publish', asDate: true } }
const TAGS: SortRules = { az: { key: 'label' }, other: { key: 'updated', asDate: true } }
const TASKS: SortRules = { live: { key: 'date', descending: true, asDate: true }, other: { key: 'date', asDate: true } }
const MESSAGE_THREADS: SortRules = { other: { key: 'updated', descending: true, asDate: true } }

const BY_TYPE_NAME: Record<string, SortRules> = {
  PaginatedCards: CARDS,
  PaginatedGroups: GROUPS,
  PaginatedUsers: USERS,
  PaginatedComments: COMMENTS,
  PaginatedTags: TAGS,
  PaginatedTaskCompletion: TASKS,
  PaginatedMessageThreads: MESSAGE_THREADS,
}

/**
 * Reads the sort key of a list element. Elements of a cached list are references, which are only followed for keys with a dot. For any
 * other key no value is found, so the list keeps the server's order.
 */
function getNestedReferencedCacheValue(element: unknown, key: string, readField?: ReadField, asDate = false): unknown {
  const read = (from: unknown, name: string) => (from as Record<string, unknown> | null | undefined)?.[name]
  const value = key.includes('.')
    ? key.split('.').reduce((from, name) => (readField && from ? readField(name, from as never) : read(from, name)), element)
    : read(element, key)
  return asDate && value ? new Date(value as string).getTime() : value
}

const isMissing = (value: unknown) => value === undefined || value === null || Number.isNaN(value)

/** Elements without a value come last in both directions. */
function compare(one: unknown, other: unknown, descending = false): number {
  if (isMissing(one) || isMissing(other)) return Number(isMissing(one)) - Number(isMissing(other))
  const order = typeof one === 'number' && typeof other === 'number' ? one - other : String(one).localeCompare(String(other))
  return descending ? -order : order
}

/** Returns a sorted copy: lists from the cache are immutable. */
function sortBy<Element>(rules: SortRules, list: readonly Element[], sortType: unknown, readField?: ReadField): Element[] {
  const { key, descending, asDate } = Object.hasOwn(rules, String(sortType)) ? rules[String(sortType)] : rules.other
  return list
    .map((element) => ({ element, value: getNestedReferencedCacheValue(element, key, readField, asDate) }))
    .sort((one, other) => compare(one.value, other.value, descending))
    .map(({ element }) => element)
}

const sorter =
  (rules: SortRules) =>
  <Element>(list: readonly Element[], sortType?: string | null, readField?: ReadField) =>
    sortBy(rules, list, sortType, readField)

export const cacheListSorter = {
  /** Picks the rules by the typename of the page. Lists of other types are returned unchanged. */
  sortList<List extends readonly unknown[] | undefined>(list: List, typeName: string, sortType: unknown, readField?: ReadField): List {
    const rules = BY_TYPE_NAME[typeName]
    return list && rules ? (sortBy(rules, list, sortType, readField) as unknown as List) : list
  },
  sortContentCards: sorter(CARDS),
  getGroupSortOptions: sorter(GROUPS),
  getUserSortOptions: sorter(USERS),
  getCommentSortOptions: sorter(COMMENTS),
  getTagSortOptions: sorter(TAGS),
  getTaskSortOptions: sorter(TASKS),
  getMessageThreadSortOptions: sorter(MESSAGE_THREADS),
  getNestedReferencedCacheValue,
}
