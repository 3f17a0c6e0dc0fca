import type { FieldReadFunction } from '@apollo/client'

type ReadField = Parameters<FieldReadFunction>[1]['readField']

/** What a list is sorted by: a key, possibly of a record inside, and whether it is a date. */
interface SortRule {
  key: string
  descending?: boolean
  asDate?: boolean
}

/** The rules by sort type; `other` serves every type that isn't named. */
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
 * One sort key of a list's element. The elements of a cached list are references: only a key with a dot is followed
 * through the cache. A list that is sorted by any other key stays as the server's pages came.
 */
function getNestedReferencedCacheValue(element: unknown, key: string, readField?: ReadField, asDate = false): unknown {
  const read = (from: unknown, name: string) => (from as Record<string, unknown> | null | undefined)?.[name]
  const value = key.includes('.')
    ? key.split('.').reduce((from, name) => (readField && from ? readField(name, from as never) : read(from, name)), element)
    : read(element, key)
  return asDate && value ? new Date(value as string).getTime() : value
}

const isMissing = (value: unknown) => value === undefined || value === null || Number.isNaN(value)

/** Elements without a value stand last, whatever the direction. */
function compare(one: unknown, other: unknown, descending = false): number {
  if (isMissing(one) || isMissing(other)) return Number(isMissing(one)) - Number(isMissing(other))
  const order = typeof one === 'number' && typeof other === 'number' ? one - other : String(one).localeCompare(String(other))
  return descending ? -order : order
}

/** Gives a sorted copy: lists that come from the cache must not be changed. */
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
  /** Sorts by the name of the page's type. Lists of other types stay as they are. */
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
