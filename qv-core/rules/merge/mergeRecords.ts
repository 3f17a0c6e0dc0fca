import { withClockTimes, withInstants } from '../clockTimes'
import { mergeText, resetComparisons } from './mergeText'
import { findUnmoved, mergeOrder } from './order'

// Three-way merge of records. Several people may have the same form open. What one of them changes since opening it (`before` and `mine`)
// is merged into the current record (`theirs`), so that nobody overwrites the changes of others.

type Entries = Record<string, unknown>

const isRecord = (value: unknown): value is Entries => typeof value === 'object' && value !== null && !Array.isArray(value)

/** Deep equality. A missing field equals null. */
export function isSame(one: unknown, other: unknown): boolean {
  if (Array.isArray(one) && Array.isArray(other))
    return one.length === other.length && one.every((each, index) => isSame(each, other[index]))
  if (!isRecord(one) || !isRecord(other)) return Object.is(one ?? null, other ?? null)
  return Object.keys({ ...one, ...other }).every((name) => isSame(one[name], other[name]))
}

/** The fields that differ. With swapped arguments, `changesSince(after, before)`, it returns their previous values. */
export const changesSince = <Form extends object>(before: object, after: Form) =>
  Object.fromEntries(Object.entries(after).filter(([name, value]) => !isSame(value, (before as Entries)[name]))) as Partial<Form>

/** List entries are identified by the first of these fields that they have. Forms don't know the `id` of a library's links. */
const KEYS = ['_id', 'url', 'id', 'key', 'code', 'alias', 'parentGroup', 'parent']

function keyOf(entry: unknown, index: number): string {
  if (!isRecord(entry)) return `${entry}`
  // The key may be a record itself, such as the card that an entry refers to.
  const key = KEYS.map((name) => entry[name]).find(Boolean)
  return key === undefined ? `${index}` : keyOf(key, index)
}

/** List entries by key. Repeated entries, such as two stops of a road that lead to the same card, are numbered. */
function byKey(list: unknown): Map<string, unknown> {
  const entries = new Map<string, unknown>()
  const counts = new Map<string, number>()
  for (const [index, entry] of (Array.isArray(list) ? list : []).entries()) {
    const key = keyOf(entry, index)
    counts.set(key, (counts.get(key) ?? 0) + 1)
    entries.set(`${key} ${counts.get(key)}`, entry)
  }
  return entries
}

/**
 * Resolves a conflict by returning the version of a paragraph to keep. `path` tells which text of the record contains it. For calls without
 * `mine` see `mergeText`.
 */
export type ResolveConflict = (mine: string | undefined, theirs: string, path: string) => string | undefined

const keepMine: ResolveConflict = (mine, theirs) => mine ?? theirs

/**
 * Applies my additions, removals, edits and moves since `before` to the current list. An entry that I changed stays even if others removed
 * it; an entry that I removed is removed.
 */
export function mergeList<Entry>(before: unknown, mine: readonly Entry[], theirs: unknown, resolveConflict = keepMine, path = ''): Entry[] {
  const [beforeByKey, mineByKey, theirsByKey] = [before, mine, theirs].map(byKey)
  const unmoved = findUnmoved(beforeByKey.keys(), mineByKey.keys())
  const isMyChange = (key: string) => !beforeByKey.has(key) || !isSame(mineByKey.get(key), beforeByKey.get(key))
  const keys = mergeOrder(
    [...theirsByKey.keys()].filter((key) => !beforeByKey.has(key) || unmoved.has(key)),
    [...mineByKey.keys()].filter((key) => theirsByKey.has(key) || isMyChange(key)),
  )
  return keys.map((key, index) => {
    const isShared = mineByKey.has(key) && theirsByKey.has(key)
    const entry = isShared
      ? merge(beforeByKey.get(key), mineByKey.get(key), theirsByKey.get(key), resolveConflict, `${path}/${key}`)
      : (mineByKey.get(key) ?? theirsByKey.get(key))
    // Survey questions store their own index.
    return (isRecord(entry) && typeof entry.index === 'number' ? { ...entry, index } : entry) as Entry
  })
}

/** Fields that are only valid as a whole: an address, the days of an event, and the single dashboard that a group page shows. */
const ATOMIC_FIELDS = ['location', 'dates', 'dashboards']

/** Lists of strings in which a new choice replaces the previous one: a person's answer to a question, and the role that may read a card. */
const CHOICES = ['values', 'accessRoleWhitelist']

/** Lists of numbers are ranges or coordinates. */
const isAtomic = (name: string, value: unknown) =>
  ATOMIC_FIELDS.includes(name) ||
  (Array.isArray(value) && value.some((each) => typeof each === 'number' || (CHOICES.includes(name) && typeof each === 'string')))

/** Names of fields with text that people write. */
const TEXT_FIELDS = /(title|headline|name|body|text|description|prompt|bio)$/i

function merge(before: unknown, mine: unknown, theirs: unknown, resolveConflict: ResolveConflict, path: string): unknown {
  const name = path.slice(path.lastIndexOf('/') + 1)
  if (isSame(mine, before)) return theirs
  if (isSame(theirs, before) || isAtomic(name, mine)) return mine
  if (Array.isArray(mine)) return mergeList(before, mine, theirs, resolveConflict, path)
  if (typeof mine === 'string' && typeof theirs === 'string' && TEXT_FIELDS.test(name))
    return mergeText(typeof before === 'string' ? before : '', mine, theirs, (own, other) => resolveConflict(own, other, path))
  if (!isRecord(mine) || !isRecord(theirs)) return mine
  const mergeAll = (fieldsBefore: Entries, mine: Entries, theirs: Entries) =>
    mergeFields(Object.keys({ ...theirs, ...fieldsBefore, ...mine }), fieldsBefore, mine, theirs, resolveConflict, path)
  const sides = [isRecord(before) ? before : {}, mine, theirs] as const
  // One person may change an event's day or time zone, and another its hours. The instants would contain only one of the changes.
  const [eventBefore, myEvent, theirEvent] = sides.map(withClockTimes)
  if (eventBefore && myEvent && theirEvent) return withInstants(mergeAll(eventBefore, myEvent, theirEvent) as typeof myEvent)
  return mergeAll(...sides)
}

const mergeFields = (
  names: readonly string[],
  before: Entries,
  mine: Entries,
  theirs: Entries,
  resolveConflict: ResolveConflict,
  path: string,
) => Object.fromEntries(names.map((name) => [name, merge(before[name], mine[name], theirs[name], resolveConflict, `${path}/${name}`)]))

/**
 * Applies my changes since `before` to the current record. If others changed the same field, my value wins; for texts `resolveConflict`
 * decides. Fields that are missing in `mine` are ignored.
 */
export const mergeRecord = <Fields extends object>(
  before: Partial<Fields>,
  mine: Fields,
  theirs: Partial<Fields>,
  resolveConflict = keepMine,
) => {
  resetComparisons()
  return mergeFields(Object.keys(mine), before as Entries, mine as Entries, theirs as Entries, resolveConflict, '') as Fields
}

/** The previous values of all fields in `input`, null for those that were missing. */
export const valuesBefore = <Input extends object>(input: Input, before: Input): Input =>
  Object.fromEntries(
    Object.entries(input).map(([name, value]) => {
      const previous = before[name as keyof Input]
      if (value === undefined) return [name, undefined]
      return [name, isRecord(value) ? valuesBefore(value, isRecord(previous) ? previous : {}) : (previous ?? null)]
    }),
  ) as Input

/** All texts that people have written in a record, by path. */
export function textsOf(value: unknown, path = ''): Map<string, string> {
  const entries = Array.isArray(value) ? [...byKey(value)] : isRecord(value) ? Object.entries(value) : []
  return new Map(
    entries.flatMap(([name, entry]): [string, string][] => {
      const entryPath = `${path}/${name}`
      if (typeof entry !== 'string') return [...textsOf(entry, entryPath)]
      return TEXT_FIELDS.test(name) && isRecord(value) ? [[entryPath, entry]] : []
    }),
  )
}
