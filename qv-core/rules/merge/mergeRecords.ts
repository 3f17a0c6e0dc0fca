import { mergeText } from './mergeText'
import { findUnmoved, mergeOrder } from './order'

// Three-way merge of records. Several people may have the same form open: each one's changes are merged into the record as it is now, so
// that no one overwrites the changes of another.

type Entries = Record<string, unknown>

const isRecord = (value: unknown): value is Entries => typeof value === 'object' && value !== null && !Array.isArray(value)

/** Deep equality. A missing field equals null. */
export function isSame(one: unknown, other: unknown): boolean {
  if (Array.isArray(one) && Array.isArray(other))
    return one.length === other.length && one.every((each, place) => isSame(each, other[place]))
  if (!isRecord(one) || !isRecord(other)) return Object.is(one ?? null, other ?? null)
  return Object.keys({ ...one, ...other }).every((name) => isSame(one[name], other[name]))
}

/** The fields that differ. With swapped arguments, `changesSince(after, before)`, it returns their previous values. */
export const changesSince = <Form extends object>(before: object, after: Form) =>
  Object.fromEntries(Object.entries(after).filter(([name, value]) => !isSame(value, (before as Entries)[name]))) as Partial<Form>

/** List entries are identified by the first of these fields that they have. */
const KEYS = ['_id', 'id', 'key', 'url', 'code', 'alias', 'parentGroup', 'parent']

function keyOf(entry: unknown, place: number): string {
  if (!isRecord(entry)) return `${entry}`
  const name = KEYS.map((each) => entry[each]).find(Boolean)
  return name === undefined ? `${place}` : keyOf(name, place)
}

/** List entries by key. Repeated entries, such as two stops of a road that lead to the same card, are numbered. */
function byKey(list: unknown): Map<string, unknown> {
  const entries = new Map<string, unknown>()
  const times = new Map<string, number>()
  for (const [place, entry] of (Array.isArray(list) ? list : []).entries()) {
    const name = keyOf(entry, place)
    times.set(name, (times.get(name) ?? 0) + 1)
    entries.set(`${name} ${times.get(name)}`, entry)
  }
  return entries
}

/**
 * Decides a conflict between two versions of a text passage; `place` is the path of the text. Also called with `mine` undefined, for a
 * sentence that only the other version has: undefined removes it.
 */
export type ResolveConflict = (mine: string | undefined, theirs: string, place: string) => string | undefined

const keepMine: ResolveConflict = (mine, theirs) => mine ?? theirs

/**
 * Applies my additions, removals, edits and moves since `before` to the current list. An entry that I changed stays even if others removed
 * it; an entry that I removed is removed.
 */
export function mergeList<Entry>(before: unknown, mine: readonly Entry[], now: unknown, resolveConflict = keepMine, place = ''): Entry[] {
  const [was, own, present] = [before, mine, now].map(byKey)
  const unmoved = findUnmoved(was.keys(), own.keys())
  const isMine = (name: string) => !was.has(name) || !isSame(own.get(name), was.get(name))
  const names = mergeOrder(
    [...present.keys()].filter((name) => !was.has(name) || unmoved.has(name)),
    [...own.keys()].filter((name) => present.has(name) || isMine(name)),
  )
  return names.map((name, index) => {
    const isShared = own.has(name) && present.has(name)
    const entry = isShared
      ? merge(was.get(name), own.get(name), present.get(name), resolveConflict, `${place}/${name}`)
      : (own.get(name) ?? present.get(name))
    // Survey questions store their own index.
    return (isRecord(entry) && typeof entry.index === 'number' ? { ...entry, index } : entry) as Entry
  })
}

/** Fields that are only valid as a whole: an address, and the single dashboard that a group page shows. */
const ATOMIC_FIELDS = ['location', 'dashboards']

/** Lists of numbers are ranges or coordinates; a list of strings called "values" is one person's answer to a question. */
const isAtomic = (name: string, value: unknown) =>
  ATOMIC_FIELDS.includes(name) ||
  (Array.isArray(value) && value.some((each) => typeof each === 'number' || (name === 'values' && typeof each === 'string')))

/** Names of fields with text that people write. */
const TEXT_FIELDS = /(title|headline|name|body|text|description|prompt|bio)$/i

function merge(before: unknown, mine: unknown, now: unknown, resolveConflict: ResolveConflict, place: string): unknown {
  const name = place.slice(place.lastIndexOf('/') + 1)
  if (isSame(mine, before)) return now
  if (isSame(now, before) || isAtomic(name, mine)) return mine
  if (Array.isArray(mine)) return mergeList(before, mine, now, resolveConflict, place)
  if (typeof mine === 'string' && typeof now === 'string' && TEXT_FIELDS.test(name))
    return mergeText(typeof before === 'string' ? before : '', mine, now, (own, theirs) => resolveConflict(own, theirs, place))
  if (!isRecord(mine) || !isRecord(now)) return mine
  const was = isRecord(before) ? before : {}
  return mergeFields(Object.keys({ ...now, ...was, ...mine }), was, mine, now, resolveConflict, place)
}

const mergeFields = (
  names: readonly string[],
  before: Entries,
  mine: Entries,
  now: Entries,
  resolveConflict: ResolveConflict,
  place: string,
) => Object.fromEntries(names.map((name) => [name, merge(before[name], mine[name], now[name], resolveConflict, `${place}/${name}`)]))

/**
 * Applies my changes since `before` to the current record. If others changed the same field, my value wins; for texts `resolveConflict`
 * decides. Fields that are missing in `mine` are ignored.
 */
export const mergeMembers = <Members extends object>(
  before: Partial<Members>,
  mine: Members,
  now: Partial<Members>,
  resolveConflict = keepMine,
) => mergeFields(Object.keys(mine), before as Entries, mine as Entries, now as Entries, resolveConflict, '') as Members

/** The previous values of all fields in `input`, null for those that were missing. */
export const valuesBefore = <Input extends object>(input: Input, before: Input): Input =>
  Object.fromEntries(
    Object.entries(input).map(([name, value]) => {
      const former = before[name as keyof Input]
      return [name, isRecord(value) ? valuesBefore(value, isRecord(former) ? former : {}) : value === undefined ? value : (former ?? null)]
    }),
  ) as Input

/** All texts that people have written in a record, by path. */
export function textsOf(value: unknown, place = ''): Map<string, string> {
  const inside = Array.isArray(value) ? [...byKey(value)] : isRecord(value) ? Object.entries(value) : []
  return new Map(
    inside.flatMap(([name, each]): [string, string][] => {
      const path = `${place}/${name}`
      if (typeof each !== 'string') return [...textsOf(each, path)]
      return TEXT_FIELDS.test(name) && isRecord(value) ? [[path, each]] : []
    }),
  )
}
