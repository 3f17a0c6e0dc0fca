import { findUnmoved, weave } from './changesOfOrder'
import { divide, GAPS, PARAGRAPH, type Sentence, sentencesOf, sharedMarks } from './changesOfSentences'

// Two people may have changed one text. Each sentence is followed through what they have made of it, so that it stands once,
// wherever it was moved, and whatever paragraph was split or joined around it.

/** Which holds of two versions of a place, and whether a sentence stays that only they have. */
type Settle = (mine: string | undefined, theirs: string) => string | undefined

const wordsIn = (text: string) => text.match(/[\p{L}\p{M}\p{N}]+/gu) ?? []

/** How much of one is still there in the other: at its beginning and end, or word by word. */
function likeness(one: string, other: string): number {
  const shorter = Math.min(one.length, other.length)
  let [start, end] = [0, 0]
  while (start < shorter && one[start] === other[start]) start++
  while (end < shorter - start && one.at(-1 - end) === other.at(-1 - end)) end++
  const [words, others] = [wordsIn(one), wordsIn(other)]
  const left = new Set(others)
  const shared = (2 * words.filter((word) => left.has(word)).length) / Math.max(words.length + others.length, 1)
  return Math.max((start + end) / Math.max(shorter, 1), shared)
}

const LEAST_ALIKE = 0.5

/** Whether one was made of the other. */
const areAlike = (one: string, other: string) => likeness(one, other) > LEAST_ALIKE

const isEqual = (one: string, other: string) => one === other

/** The place of each text that stands there only once. */
function findSingle(texts: readonly string[]): Map<string, number> {
  const places = new Map<string, number>()
  for (const [place, text] of texts.entries()) places.set(text, places.has(text) ? -1 : place)
  return places
}

/** Shorter ones are written twice by chance. */
const LEAST_TOLD_APART = 12
/** More that was moved and changed at once isn't looked for. */
const MOST_SOUGHT = 100

const cut = (sentence: Sentence, end: number): Sentence[] => [
  { ...sentence, words: sentence.words.slice(0, end) },
  { gap: ' ', mark: '', words: sentence.words.slice(end + 1) },
]

/** Where two sentences were joined without a stop between them, they are parted as in the other version. */
function partLike(others: readonly Sentence[], sentences: readonly Sentence[]): readonly Sentence[] {
  const [known, own] = [others, sentences].map((each) => new Set(each.map(({ words }) => words))) as [Set<string>, Set<string>]
  const joined = [...known].filter((words) => words.length >= LEAST_TOLD_APART && !own.has(words))
  if (joined.length > MOST_SOUGHT) return sentences
  function part(sentence: Sentence, each: string): Sentence[] {
    const { words } = sentence
    if (known.has(words)) return [sentence]
    if (words.startsWith(`${each} `)) return cut(sentence, each.length)
    return words.endsWith(` ${each}`) ? cut(sentence, words.length - each.length - 1) : [sentence]
  }
  return joined.reduce((parted, each) => parted.flatMap((sentence) => part(sentence, each)), sentences)
}

/** What each sentence of a later version was in the former one. */
type Origins = Map<Sentence, Sentence | undefined>

function follow(former: readonly Sentence[], later: readonly Sentence[]): Origins {
  const [before, after] = [former, later].map((sentences) => sentences.map(({ words }) => words)) as [string[], string[]]
  const origins = new Map([
    [-1, -1],
    [after.length, before.length],
  ])
  const gone = new Set(before.keys())
  function pair(place: number, origin: number) {
    origins.set(place, origin)
    gone.delete(origin)
  }
  /** Neighbours of what is known are each other's heirs. */
  function spread(isMadeOf: typeof areAlike) {
    for (const step of [1, -1])
      for (let count = 0, place = step > 0 ? 0 : after.length - 1; count < after.length; count++, place += step) {
        if (origins.has(place)) continue
        const origin = (origins.get(place - step) ?? Number.NaN) + step
        if (gone.has(origin) && isMadeOf(before[origin]!, after[place]!)) pair(place, origin)
      }
  }
  const single = findSingle(before)
  for (const [words, place] of findSingle(after)) {
    const origin = single.get(words) ?? -1
    if (place >= 0 && origin >= 0) pair(place, origin)
  }
  spread(isEqual)
  const fresh = [...after.keys()].filter((place) => !origins.has(place))
  if (gone.size <= MOST_SOUGHT && fresh.length <= MOST_SOUGHT) {
    const heirs = fresh.flatMap((place) => [...gone].map((origin) => ({ place, origin, alike: likeness(before[origin]!, after[place]!) })))
    for (const { place, origin, alike } of heirs.toSorted((one, other) => other.alike - one.alike))
      if (alike > LEAST_ALIKE && !origins.has(place) && gone.has(origin)) pair(place, origin)
  } else spread(areAlike)
  spread(() => true)
  return new Map(later.map((sentence, place) => [sentence, former[origins.get(place)!]]))
}

/** Each sentence of a version by what it was in the former one, or by itself where it is new. */
type Version = Map<Sentence, Sentence & { previous?: Sentence }>

function readVersion(sentences: readonly Sentence[], originOf: (sentence: Sentence, previous?: Sentence) => Sentence) {
  const version: Version = new Map()
  let previous: Sentence | undefined
  for (const sentence of sentences) {
    const origin = originOf(sentence, previous)
    version.set(origin, { ...sentence, previous })
    previous = origin
  }
  return version
}

/** What two have written anew alike is one sentence, unless it is short and stands elsewhere. */
function findSame(before: Version, theirs: Version) {
  const added = new Map([...theirs].filter(([origin]) => !before.has(origin)).map(([origin, { words }]) => [words, origin]))
  return (sentence: Sentence, previous?: Sentence) => {
    const same = added.get(sentence.words)
    if (!same || (sentence.words.length < LEAST_TOLD_APART && theirs.get(same)!.previous !== previous)) return sentence
    added.delete(sentence.words)
    return same
  }
}

function readVersions(formerText: string, myText: string, textNow: string) {
  const written = [myText, textNow].map(sentencesOf)
  const former = written.reduce((sentences, others) => partLike(others, sentences), sentencesOf(formerText))
  const [own, others] = written.map((sentences) => follow(former, partLike(former, sentences))) as [Origins, Origins]
  const before = readVersion(former, (sentence) => sentence)
  const theirs = readVersion([...others.keys()], (sentence) => others.get(sentence) ?? sentence)
  const same = findSame(before, theirs)
  const mine = readVersion([...own.keys()], (sentence, previous) => own.get(sentence) ?? same(sentence, previous))
  return { before, mine, theirs }
}

const isJoined = ({ gap }: Sentence) => !gap.includes('\n')

/** A sentence as each version has it, and what parts it from the one before. */
interface Place {
  gap: string
  before?: string
  mine?: string
  theirs?: string
}

/** The sentences of all versions in one order. */
function arrange({ before, mine, theirs }: Record<'before' | 'mine' | 'theirs', Version>): Place[] {
  const unmoved = new Map([theirs, mine].map((version) => [version, findUnmoved(before.keys(), version.keys())]))
  const isJoinedIn = (version: Version) => (origin: Sentence) => isJoined(version.get(origin)!)
  let order = [...before.keys()]
  for (const [version, still] of unmoved)
    order = weave(
      order.filter((origin) => still.has(origin) || !version.has(origin)),
      [...version.keys()].filter((origin) => before.has(origin)),
      isJoinedIn(version),
    )
  // What is new goes where its neighbours have gone.
  for (const version of unmoved.keys()) order = weave(order, version.keys(), isJoinedIn(version))

  let paragraph = new Set<Sentence | undefined>()
  return order.map((origin) => {
    const [was, own, others] = [before, mine, theirs].map((version) => version.get(origin))
    // Where one has taken out the beginning of a paragraph, the next sentence begins it without having been parted.
    const isParted = own && was && (own.gap !== was.gap || own.mark !== was.mark) && (!was.previous || mine.has(was.previous))
    const isMine = own && (!was || isParted || !unmoved.get(mine)!.has(origin))
    const { gap, mark } = (isMine ? own : (others ?? own ?? was))!
    // What follows in a paragraph begins one of its own where that has gone elsewhere.
    const isThere = [own, others].some((each) => each && isJoined(each) && paragraph.has(each.previous))
    const place: Place = { gap: isThere || gap.includes('\n') ? gap : PARAGRAPH }
    if (GAPS[0]!.test(place.gap)) paragraph = new Set()
    paragraph.add(origin)
    if (was) place.before = mark + was.words
    if (own) place.mine = mark + own.words
    if (others) place.theirs = mark + others.words
    return place
  })
}

const lineEnds = (gap: string) => gap.split('\n').length

/** One version of some pieces, each parted from the one before as widely as any that would stand between them. */
function join<Name extends string>(pieces: readonly ({ gap: string } & { [name in Name]?: string })[], version: Name): string | undefined {
  const joined: string[] = []
  let widest = ''
  for (const piece of pieces) {
    const { gap, [version]: text } = piece
    if (!widest || lineEnds(gap) > lineEnds(widest)) widest = gap
    if (text === undefined) continue
    const last = joined.pop()
    const { length } = last === undefined || widest.trim() || widest.includes('\n') ? '' : sharedMarks(last, text)
    if (last !== undefined) joined.push(last.slice(0, last.length - length), widest)
    joined.push(text.slice(length))
    widest = ''
  }
  return joined.length > 0 ? joined.join('') : undefined
}

/** Whether nothing is left to tell what belongs where. */
function isAnew(places: readonly Place[], version: 'mine' | 'theirs') {
  const [was, is] = (['before', version] as const).map((name) => places.filter((place) => place[name] !== undefined).length)
  const isLeft = places.some((place) => areAlike(place.before ?? '', place[version] ?? ''))
  return !isLeft && (was !== 1 || is !== 1)
}

function merge(places: Place[], settle: Settle, gaps = GAPS): string | undefined {
  const [was, mine, theirs] = (['before', 'mine', 'theirs'] as const).map((version) => join(places, version))
  if (mine === was || mine === theirs || (mine === undefined && theirs !== was)) return theirs
  if (theirs === was || theirs === undefined) return mine
  const [gap, ...finer] = gaps
  if (!gap || (was !== undefined && (isAnew(places, 'mine') || isAnew(places, 'theirs')))) return settle(mine, theirs)
  const merged = divide(places, gap).map((piece) => ({ gap: piece[0]!.gap, merged: merge(piece, settle, finer) }))
  return join(merged, 'merged')
}

/**
 * What I have written, laid over the text as it is now. What only one has touched stays, and so does what one has changed and
 * the other taken out. Where both have changed the same, `settle` decides.
 */
export function mergeText(before: string, mine: string, now: string, settle: Settle): string {
  if (mine === now) return now
  const versions = readVersions(before, mine, now)
  for (const [origin, { mark, words }] of versions.theirs)
    if (!versions.before.has(origin) && !versions.mine.has(origin) && settle(undefined, mark + words) === undefined)
      versions.theirs.delete(origin)
  const places = arrange(versions)
  if (isAnew(places, 'mine') || isAnew(places, 'theirs')) return settle(mine, now) ?? now
  return merge(places, settle) ?? ''
}
