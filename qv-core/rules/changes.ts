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
const NAMES = ['_id', 'id', 'key', 'url', 'code', 'alias', 'parentGroup', 'parent']

function nameOf(entry: unknown, place: number): string {
  if (!isRecord(entry)) return `${entry}`
  const name = NAMES.map((each) => entry[each]).find(Boolean)
  return name === undefined ? `${place}` : nameOf(name, place)
}

/** The entries by their names. One that comes again, such as a stop to which a road leads twice, is another one. */
function byName(list: unknown): Map<string, unknown> {
  const entries = new Map<string, unknown>()
  const times = new Map<string, number>()
  for (const [place, entry] of (Array.isArray(list) ? list : []).entries()) {
    const name = nameOf(entry, place)
    times.set(name, (times.get(name) ?? 0) + 1)
    entries.set(`${name} ${times.get(name)}`, entry)
  }
  return entries
}

/** The names of one list with those that only the other has, each before the one that it precedes there. */
function weave(names: readonly string[], others: readonly string[]): string[] {
  const known = new Set(names)
  const preceding = new Map<string, string[]>()
  let waiting: string[] = []
  for (const name of others) {
    if (known.has(name)) {
      preceding.set(name, waiting)
      waiting = []
    } else waiting.push(name)
  }
  return [...names.flatMap((name) => [...(preceding.get(name) ?? []), name]), ...waiting]
}

/** The most entries that still stand in their former order: the others were moved. */
function findUnmoved(former: readonly string[], present: readonly string[]): string[] {
  const places = new Map(former.map((name, place) => [name, place]))
  const placeOf = (name: string) => places.get(name) ?? 0
  // The rows that go on for one, two, three … entries, each of them the one that ends earliest.
  const rows: { last: string; earlier?: (typeof rows)[number] }[] = []
  for (const last of present.filter((name) => places.has(name))) {
    const later = rows.findIndex((row) => placeOf(row.last) > placeOf(last))
    const length = later < 0 ? rows.length : later
    rows[length] = { last, earlier: rows[length - 1] }
  }
  const unmoved: string[] = []
  for (let row = rows.at(-1); row; row = row.earlier) unmoved.push(row.last)
  return unmoved
}

/**
 * What I have added, taken out, changed and moved since `before`, laid over the list as it is now. What I have changed
 * stays when others take it out, and what I take out goes.
 */
export function mergeList<Entry>(before: unknown, mine: readonly Entry[], now: unknown): Entry[] {
  const [was, own, present] = [before, mine, now].map(byName)
  const unmoved = new Set(findUnmoved([...was.keys()], [...own.keys()]))
  const isMine = (name: string) => !was.has(name) || !isSame(own.get(name), was.get(name))
  const names = weave(
    [...present.keys()].filter((name) => !was.has(name) || unmoved.has(name)),
    [...own.keys()].filter((name) => present.has(name) || isMine(name)),
  )
  return names.map((name, place) => {
    const isShared = own.has(name) && present.has(name)
    const entry = isShared ? merge(was.get(name), own.get(name), present.get(name)) : (own.get(name) ?? present.get(name))
    // Questions say themselves at which place they stand.
    return (isRecord(entry) && typeof entry.index === 'number' ? { ...entry, index: place } : entry) as Entry
  })
}

/** Parts that make sense only together: an address, and the one place that a group's page shows. */
const WHOLE = ['location', 'dashboards']

/** Numbers are a range or a point; texts under the name "values" are somebody's answer to one question. */
const isWhole = (name: string, value: unknown) =>
  WHOLE.includes(name) ||
  (Array.isArray(value) && value.some((each) => typeof each === 'number' || (name === 'values' && typeof each === 'string')))

function merge(before: unknown, mine: unknown, now: unknown, name = ''): unknown {
  if (isSame(mine, before)) return now
  if (isSame(now, before) || isWhole(name, mine)) return mine
  if (Array.isArray(mine)) return mergeList(before, mine, now)
  if (!isRecord(mine) || !isRecord(now)) return mine
  const was = isRecord(before) ? before : {}
  return mergeNamed(Object.keys({ ...now, ...was, ...mine }), was, mine, now)
}

const mergeNamed = (names: readonly string[], before: Entries, mine: Entries, now: Entries) =>
  Object.fromEntries(names.map((name) => [name, merge(before[name], mine[name], now[name], name)]))

/**
 * What I have made of the members in `before`, laid over what they are now. Where others have changed the same, it is as I
 * have it. Members that I don't name aren't in question.
 */
export const mergeMembers = <Members extends object>(before: Partial<Members>, mine: Members, now: Partial<Members>) =>
  mergeNamed(Object.keys(mine), before as Entries, mine as Entries, now as Entries) as Members

/** What the members that an input names were before. One that is missing there was empty. */
export const formerMembers = <Input extends object>(input: Input, before: Input): Input =>
  Object.fromEntries(
    Object.entries(input).map(([name, value]) => {
      const former = before[name as keyof Input]
      return [name, isRecord(value) ? formerMembers(value, isRecord(former) ? former : {}) : value === undefined ? value : (former ?? null)]
    }),
  ) as Input

const WRITTEN = /(title|headline|name|body|text|description|prompt|bio)$/i

/** What people have written in a record, each text by its place there. */
export function textsOf(value: unknown, place = ''): Map<string, string> {
  const inside = Array.isArray(value) ? [...byName(value)] : isRecord(value) ? Object.entries(value) : []
  return new Map(
    inside.flatMap(([name, each]): [string, string][] => {
      const path = `${place}/${name}`
      if (typeof each !== 'string') return [...textsOf(each, path)]
      return WRITTEN.test(name) && isRecord(value) ? [[path, each]] : []
    }),
  )
}
