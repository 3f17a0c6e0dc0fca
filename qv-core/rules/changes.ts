import { diffArrays } from 'diff'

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
 * Says which holds of two versions of a paragraph, or of a line in it, that both have changed in the text at `place`, and
 * whether a paragraph stays that only they have.
 */
export type Settle = (mine: string | undefined, theirs: string, place: string) => string | undefined

const keepMine: Settle = (mine, theirs) => mine ?? theirs

/** Between paragraphs, and between their lines: so are lists and tables written. */
const GAPS = ['\n\n', '\n']

/** What can be in dispute of a text. */
export const piecesOf = (text: string) => GAPS.flatMap((gap) => text.split(gap))

/** More than this differs only in texts that have little in common. */
const MOST_CHANGES = 1000
const MOST_ALIKE = 100

/** Whether one was made of the other: half of the shorter one is still there, at the beginning or the end. */
function areAlike(one: string, other: string): boolean {
  const shorter = Math.min(one.length, other.length)
  let [start, end] = [0, 0]
  while (start < shorter && one[start] === other[start]) start++
  while (end < shorter - start && one.at(-1 - end) === other.at(-1 - end)) end++
  return start + end > shorter / 2
}

/** Two versions of some paragraphs, in pieces that are the same in both, or not. */
function compare(before: string[], after: string[], comparator?: typeof areAlike) {
  const pieces: { isKept: boolean; before: string[]; after: string[] }[] = []
  const changes = diffArrays(before, after, { comparator, maxEditLength: comparator ? MOST_ALIKE : MOST_CHANGES })
  if (!changes) return [{ isKept: false, before, after }]
  let [was, is] = [0, 0]
  for (const { count, added, removed } of changes) {
    const isKept = !added && !removed
    const piece = { isKept, before: added ? [] : before.slice(was, was + count), after: removed ? [] : after.slice(is, is + count) }
    was += piece.before.length
    is += piece.after.length
    const last = pieces.at(-1)
    if (last && !isKept && !last.isKept) {
      last.before.push(...piece.before)
      last.after.push(...piece.after)
    } else pieces.push(piece)
  }
  return pieces
}

/** What has become of each paragraph, where it is still there, and what was added before each, and at the end. */
function follow(before: string[], after: string[]) {
  const become: (string | undefined)[] = []
  const added: (string | undefined)[][] = [[]]
  const pair = (paragraphs: string[], next: readonly string[]) => {
    for (const place of paragraphs.keys()) {
      become.push(next[place])
      added.push([])
    }
  }
  for (const piece of compare(before, after)) {
    if (piece.before.length === piece.after.length) pair(piece.before, piece.after)
    else
      for (const { isKept, before, after } of compare(piece.before, piece.after, areAlike)) {
        if (!isKept) added.at(-1)?.push(...after)
        pair(before, isKept ? after : [])
      }
  }
  return { become, added }
}

type Followed = ReturnType<typeof follow>

/** Shorter ones stand in others by chance. */
const LEAST_JOINED = 20

/** The places of what somebody has written anew, or taken there from elsewhere. */
const newPlaces = (parts: string[], { become, added }: Followed) =>
  [become, ...added].flatMap((texts) =>
    texts.flatMap((text, at) => (texts === become && (text === undefined || text === parts[at]) ? [] : [{ texts, at }])),
  )

/** A paragraph that one has moved, or joined to another, takes along what the other has made of it. If both have, it stands once. */
function carryAlong(parts: string[], mover: Followed, other: Followed) {
  const gone = [...parts.keys()].filter((place) => parts[place].trim() && mover.become[place] === undefined)
  // Who takes out more has written the text anew, and each would be looked for everywhere.
  if (gone.length === 0 || gone.length > MOST_ALIKE) return
  const [own, others] = [mover, other].map((each) => newPlaces(parts, each))
  for (const place of gone) {
    const part = parts[place]
    const holds = ({ texts, at }: (typeof own)[number]) =>
      texts[at] === part || (part.length >= LEAST_JOINED && texts[at]?.includes(part) === true)
    const moved = own.find(holds)
    const next = other.become[place]
    if (!moved || next === part || (next === undefined && !others.some(holds))) continue
    const { texts, at } = moved
    texts[at] = texts[at]!.replace(part, () => next ?? '').trim() || undefined
    other.become[place] = undefined
  }
}

/**
 * What I have written, laid over the text as it is now, paragraph by paragraph, and where both have changed the same one line
 * by line. What only one has touched stays, and so does what one has changed and the other taken out.
 */
function mergeText(
  before: string,
  mine: string,
  now: string,
  settle: (mine: string | undefined, theirs: string) => string | undefined,
  gaps = GAPS,
) {
  const [gap, ...finer] = gaps
  const parts = before.split(gap)
  const [own, others] = [mine, now].map((text) => follow(parts, text.split(gap)))
  // Nothing is left to tell what belongs where, as when an old text is stored in another form.
  if ([own, others].some(({ become }) => become.every((part) => part === undefined))) return settle(mine, now) ?? now
  carryAlong(parts, own, others)
  carryAlong(parts, others, own)
  function addedAt(place: number) {
    const theirs = others.added[place].filter((each) => each !== undefined && settle(undefined, each) !== undefined)
    const known = new Set([...theirs, undefined])
    return [...theirs, ...own.added[place].filter((each) => !known.has(each))]
  }

  function mergePart(part: string, mine: string | undefined, theirs: string | undefined): string | undefined {
    if (mine === part || mine === theirs || (mine === undefined && theirs !== part)) return theirs
    if (theirs === part || !theirs || mine === undefined) return mine
    return finer.length > 0 ? mergeText(part, mine, theirs, settle, finer) : settle(mine, theirs)
  }
  const merged = parts.flatMap((part, place) => [...addedAt(place), mergePart(part, own.become[place], others.become[place]) ?? []].flat())
  return [...merged, ...addedAt(parts.length)].join(gap)
}

/**
 * What I have added, taken out, changed and moved since `before`, laid over the list as it is now. What I have changed
 * stays when others take it out, and what I take out goes.
 */
export function mergeList<Entry>(before: unknown, mine: readonly Entry[], now: unknown, settle = keepMine, place = ''): Entry[] {
  const [was, own, present] = [before, mine, now].map(byName)
  const unmoved = new Set(findUnmoved([...was.keys()], [...own.keys()]))
  const isMine = (name: string) => !was.has(name) || !isSame(own.get(name), was.get(name))
  const names = weave(
    [...present.keys()].filter((name) => !was.has(name) || unmoved.has(name)),
    [...own.keys()].filter((name) => present.has(name) || isMine(name)),
  )
  return names.map((name, index) => {
    const isShared = own.has(name) && present.has(name)
    const entry = isShared
      ? merge(was.get(name), own.get(name), present.get(name), settle, `${place}/${name}`)
      : (own.get(name) ?? present.get(name))
    // Questions say themselves at which place they stand.
    return (isRecord(entry) && typeof entry.index === 'number' ? { ...entry, index } : entry) as Entry
  })
}

/** Parts that make sense only together: an address, and the one place that a group's page shows. */
const WHOLE = ['location', 'dashboards']

/** Numbers are a range or a point; texts under the name "values" are somebody's answer to one question. */
const isWhole = (name: string, value: unknown) =>
  WHOLE.includes(name) ||
  (Array.isArray(value) && value.some((each) => typeof each === 'number' || (name === 'values' && typeof each === 'string')))

/** What people have written, told by its name. */
const WRITTEN = /(title|headline|name|body|text|description|prompt|bio)$/i

function merge(before: unknown, mine: unknown, now: unknown, settle: Settle, place: string): unknown {
  const name = place.slice(place.lastIndexOf('/') + 1)
  if (isSame(mine, before)) return now
  if (isSame(now, before) || isWhole(name, mine)) return mine
  if (Array.isArray(mine)) return mergeList(before, mine, now, settle, place)
  if (typeof mine === 'string' && typeof now === 'string' && WRITTEN.test(name))
    return mergeText(typeof before === 'string' ? before : '', mine, now, (own, theirs) => settle(own, theirs, place))
  if (!isRecord(mine) || !isRecord(now)) return mine
  const was = isRecord(before) ? before : {}
  return mergeNamed(Object.keys({ ...now, ...was, ...mine }), was, mine, now, settle, place)
}

const mergeNamed = (names: readonly string[], before: Entries, mine: Entries, now: Entries, settle: Settle, place: string) =>
  Object.fromEntries(names.map((name) => [name, merge(before[name], mine[name], now[name], settle, `${place}/${name}`)]))

/**
 * What I have made of the members in `before`, laid over what they are now. Where others have changed the same, it is as I
 * have it, or as `settle` says of a text. Members that I don't name aren't in question.
 */
export const mergeMembers = <Members extends object>(before: Partial<Members>, mine: Members, now: Partial<Members>, settle = keepMine) =>
  mergeNamed(Object.keys(mine), before as Entries, mine as Entries, now as Entries, settle, '') as Members

/** What the members that an input names were before. One that is missing there was empty. */
export const formerMembers = <Input extends object>(input: Input, before: Input): Input =>
  Object.fromEntries(
    Object.entries(input).map(([name, value]) => {
      const former = before[name as keyof Input]
      return [name, isRecord(value) ? formerMembers(value, isRecord(former) ? former : {}) : value === undefined ? value : (former ?? null)]
    }),
  ) as Input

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
