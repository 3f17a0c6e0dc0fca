import { findSingle, isBlock, joinShared, linesOf } from './changesOfLines'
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

const isJoined = ({ gap }: Sentence) => !gap.includes('\n')

/** Shorter ones are written twice by chance. */
const LEAST_TOLD_APART = 12
/** More that was joined isn't looked for. */
const MOST_JOINED = 100
/** Letters that are compared to find what was moved and changed at once. */
const MOST_COMPARED = 500_000
/** A text in which more than these were changed counts as written anew. */
const MOST_FOLLOWED = 6000

/** Where two sentences were joined without a stop or a blank between them, they are parted as in the other version. */
function partLike(others: readonly Sentence[], sentences: readonly Sentence[]): readonly Sentence[] {
  const [known, own] = [others, sentences].map((each) => new Set(each.map(({ words }) => words))) as [Set<string>, Set<string>]
  const joined = [...known].filter((words) => words.length >= LEAST_TOLD_APART && !own.has(words))
  if (joined.length > MOST_JOINED) return sentences
  function part(sentence: Sentence, each: string): Sentence[] {
    const { words } = sentence
    if (known.has(words) || isBlock(words) || !(words.startsWith(each) || words.endsWith(each))) return [sentence]
    const end = words.startsWith(each) ? each.length : words.length - each.length
    const [first, second] = [words.slice(0, end).trimEnd(), words.slice(end).trimStart()]
    const gap = words.slice(first.length, words.length - second.length)
    return gap || /[.!?…]$/.test(first)
      ? [
          { ...sentence, words: first },
          { gap, mark: '', words: second },
        ]
      : [sentence]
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
  function spread(isMadeOf: (one: Sentence, other: Sentence) => boolean) {
    for (const step of [1, -1])
      for (let count = 0, place = step > 0 ? 0 : after.length - 1; count < after.length; count++, place += step) {
        if (origins.has(place)) continue
        const origin = (origins.get(place - step) ?? Number.NaN) + step
        if (gone.has(origin) && isMadeOf(former[origin]!, later[place]!)) pair(place, origin)
      }
  }
  const single = findSingle(before)
  for (const [words, place] of findSingle(after)) {
    const origin = single.get(words) ?? -1
    if (place >= 0 && origin >= 0) pair(place, origin)
  }
  spread((one, other) => one.words === other.words)
  const fresh = [...after.keys()].filter((place) => !origins.has(place))
  const lettersIn = (texts: readonly string[], places: Iterable<number>) =>
    [...places].reduce((sum, place) => sum + texts[place]!.length, 0)
  if (lettersIn(before, gone) * fresh.length + lettersIn(after, fresh) * gone.size <= MOST_COMPARED) {
    const heirs = fresh.flatMap((place) => [...gone].map((origin) => ({ place, origin, alike: likeness(before[origin]!, after[place]!) })))
    for (const { place, origin, alike } of heirs.toSorted((one, other) => other.alike - one.alike))
      if (alike > LEAST_ALIKE && !origins.has(place) && gone.has(origin)) pair(place, origin)
  } else spread((one, other) => areAlike(one.words, other.words))
  spread((one, other) => isJoined(one) === isJoined(other))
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

function readVersions([begun, ...written]: readonly (readonly Sentence[])[]) {
  const former = written.reduce((sentences, others) => partLike(others, sentences), begun!)
  const [own, others] = written.map((sentences) => follow(former, partLike(former, sentences))) as [Origins, Origins]
  const before = readVersion(former, (sentence) => sentence)
  const theirs = readVersion([...others.keys()], (sentence) => others.get(sentence) ?? sentence)
  const same = findSame(before, theirs)
  const mine = readVersion([...own.keys()], (sentence, previous) => own.get(sentence) ?? same(sentence, previous))
  return { before, mine, theirs }
}

/** A sentence as each version has it, and what parts it from the one before. */
interface Place {
  gap: string
  before?: string
  mine?: string
  theirs?: string
}

/** The sentences of all versions in one order. */
function arrange({ before, mine, theirs }: Record<'before' | 'mine' | 'theirs', Version>): Place[] {
  const weigh = ({ words }: Sentence) => words.length
  const left = findUnmoved(before.keys(), theirs.keys(), weigh)
  // Of two that have changed places, both have moved the same one.
  const unmoved = new Map([
    [theirs, left],
    [mine, findUnmoved(before.keys(), mine.keys(), (origin) => weigh(origin) * (left.has(origin) ? 2 : 1))],
  ])
  const isMoved = (origin?: Sentence) => origin && before.has(origin) && [...unmoved.values()].some((still) => !still.has(origin))
  /** A sentence stays with the one before wherever that has gone, a line only where it still stands. */
  const isJoinedIn = (version: Version) => (origin: Sentence) => {
    const sentence = version.get(origin)!
    return isJoined(sentence) || (!GAPS[0]!.test(sentence.gap) && !isMoved(sentence.previous))
  }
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
    const isMine = own && (!was || !unmoved.get(mine)!.has(origin))
    // Where one has taken out the beginning of a paragraph, the next sentence begins it without having been parted.
    const isParted = own && was && (!was.previous || mine.has(was.previous))
    const [gap, mark] = (['gap', 'mark'] as const).map(
      (name) => (isMine || (isParted && own[name] !== was[name]) ? own : (others ?? own ?? was))![name],
    ) as [string, string]
    // What follows in a paragraph begins one of its own where that has gone elsewhere.
    const isThere = [own, others].some((each) => each && isJoined(each) && paragraph.has(each.previous))
    const place: Place = { gap: isThere || gap.includes('\n') ? gap : PARAGRAPH }
    if (GAPS[0]!.test(place.gap)) paragraph = new Set()
    paragraph.add(origin)
    // Another one that only stands in its place has a mark of its own.
    const isOne = [own, others].every((each) => !was || !each || each.words === was.words || areAlike(each.words, was.words))
    const wording = (sentence: Sentence) => (isOne ? mark : sentence.mark) + sentence.words
    if (was) place.before = wording(was)
    if (own) place.mine = wording(own)
    if (others) place.theirs = wording(others)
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
  if (was !== undefined && (isAnew(places, 'mine') || isAnew(places, 'theirs'))) return settle(mine, theirs)
  if (!gap) {
    const blocks = [was, mine, theirs].map((text) => text ?? '')
    const isOne = blocks.every((block) => isBlock(block) && areAlike(blocks[0]!, block))
    return isOne
      ? mergeLines(
          blocks.map((block) => block.split('\n')),
          settle,
          () => true,
        )
      : settle(mine, theirs)
  }
  const merged = divide(places, gap).map((piece) => ({ gap: piece[0]!.gap, merged: merge(piece, settle, finer) }))
  return join(merged, 'merged')
}

function mergeLines(lines: readonly (readonly string[])[], settle: Settle, isWhole = isBlock): string | undefined {
  const { versions, shared } = joinShared(lines)
  const read = versions.map((each) => sentencesOf(each, (line) => isWhole(line) || shared.has(line)))
  const [, mine, now] = lines.map((each) => each.join('\n')) as [string, string, string]
  if (read.some(({ length }) => length > MOST_FOLLOWED)) return settle(mine, now)
  const followed = readVersions(read)
  for (const [origin, { mark, words }] of followed.theirs)
    if (!followed.before.has(origin) && !followed.mine.has(origin) && settle(undefined, mark + words) === undefined)
      followed.theirs.delete(origin)
  const places = arrange(followed)
  return isAnew(places, 'mine') || isAnew(places, 'theirs') ? settle(mine, now) : merge(places, settle)
}

/**
 * What I have written, laid over the text as it is now. What only one has touched stays, and so does what one has changed and
 * the other taken out. Where both have changed the same, `settle` decides.
 */
export function mergeText(before: string, mine: string, now: string, settle: Settle): string {
  if (mine === now) return now
  return mergeLines([before, mine, now].map(linesOf), settle) ?? ''
}
