import { mergeText } from './mergeText'
import { findUnmoved, mergeOrder } from './order'

// Several people may have the same form open. What each has changed is laid over what stands there by then, so that
// nobody undoes what another one did.

type Entries = Record<string, unknown>

const isRecord = (value: unknown): value is Entries => typeof value === 'object' && value !== null && !Array.isArray(value)

/** Whether two values say the same. A missing member says no more than null does. */
export function isSame(one: unknown, other: unknown): boolean {
  if (Array.isArray(one) && Array.isArray(other))
    return one.length === other.length && one.every((each, place) => isSame(each, other[place]))
  if (!isRecord(one) || !isRecord(other)) return Object.is(one ?? null, other ?? null)
  return Object.keys({ ...one, ...other }).every((name) => isSame(one[name], other[name]))
}

/** The members that differ. Turned around it gives what they were: `changesSince(after, before)`. */
export const changesSince = <Form extends object>(before: object, after: Form) =>
  Object.fromEntries(Object.entries(after).filter(([name, value]) => !isSame(value, (before as Entries)[name]))) as Partial<Form>

/** What tells the entries of a list apart: the first of these that they have. */
const KEYS = ['_id', 'id', 'key', 'url', 'code', 'alias', 'parentGroup', 'parent']

function keyOf(entry: unknown, place: number): string {
  if (!isRecord(entry)) return `${entry}`
  const name = KEYS.map((each) => entry[each]).find(Boolean)
  return name === undefined ? `${place}` : keyOf(name, place)
}

/** The entries by their names. One that comes again, such as a stop to which a road leads twice, is another one. */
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
 * Says which holds of two versions of a piece that both have changed in the text at `place`, and whether a sentence stays that
 * only they have.
 */
export type ResolveConflict = (mine: string | undefined, theirs: string, place: string) => string | undefined

const keepMine: ResolveConflict = (mine, theirs) => mine ?? theirs

/**
 * What I have added, taken out, changed and moved since `before`, laid over the list as it is now. What I have changed
 * stays when others take it out, and what I take out goes.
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
    // Questions say themselves at which place they stand.
    return (isRecord(entry) && typeof entry.index === 'number' ? { ...entry, index } : entry) as Entry
  })
}

/** Parts that make sense only together: an address, and the one place that a group's page shows. */
const ATOMIC_FIELDS = ['location', 'dashboards']

/** Numbers are a range or a point; texts under the name "values" are somebody's answer to one question. */
const isAtomic = (name: string, value: unknown) =>
  ATOMIC_FIELDS.includes(name) ||
  (Array.isArray(value) && value.some((each) => typeof each === 'number' || (name === 'values' && typeof each === 'string')))

/** What people have written, told by its name. */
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
 * What I have made of the members in `before`, laid over what they are now. Where others have changed the same, it is as I
 * have it, or as `resolveConflict` says of a text. Members that I don't name aren't in question.
 */
export const mergeMembers = <Members extends object>(
  before: Partial<Members>,
  mine: Members,
  now: Partial<Members>,
  resolveConflict = keepMine,
) => mergeFields(Object.keys(mine), before as Entries, mine as Entries, now as Entries, resolveConflict, '') as Members

/** What the members that an input names were before. One that is missing there was empty. */
export const valuesBefore = <Input extends object>(input: Input, before: Input): Input =>
  Object.fromEntries(
    Object.entries(input).map(([name, value]) => {
      const former = before[name as keyof Input]
      return [name, isRecord(value) ? valuesBefore(value, isRecord(former) ? former : {}) : value === undefined ? value : (former ?? null)]
    }),
  ) as Input

/** What people have written in a record, each text by its place there. */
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
