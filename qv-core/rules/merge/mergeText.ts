import { findUnique, isBlock, joinUnchanged, linesOf } from './lines'
import { findUnmoved, mergeOrder } from './order'
import { GAPS, PARAGRAPH, type Sentence, sentencesOf, sharedMarks, splitAtGaps } from './sentences'

// Three-way merge of texts by sentence. Each sentence is tracked from the common version into both new ones, so that it appears exactly
// once in the result, even if it was moved or its paragraph was split or joined.

/** Returns the version to keep. With `mine` undefined, it decides on a sentence that only the other version has: undefined removes it. */
type ResolveConflict = (mine: string | undefined, theirs: string) => string | undefined

const wordsIn = (text: string) => text.match(/[\p{L}\p{M}\p{N}]+/gu) ?? []

/** From 0 to 1: the share of common characters at the beginning and end, or of common words, whichever is higher. */
function similarity(one: string, other: string): number {
  const shorter = Math.min(one.length, other.length)
  let [start, end] = [0, 0]
  while (start < shorter && one[start] === other[start]) start++
  while (end < shorter - start && one.at(-1 - end) === other.at(-1 - end)) end++
  const [words, others] = [wordsIn(one), wordsIn(other)]
  const left = new Set(others)
  const shared = (2 * words.filter((word) => left.has(word)).length) / Math.max(words.length + others.length, 1)
  return Math.max((start + end) / Math.max(shorter, 1), shared)
}

const MIN_SIMILARITY = 0.5

/** Whether one text is probably an edited version of the other. */
const areSimilar = (one: string, other: string) => similarity(one, other) > MIN_SIMILARITY

const wordingsOf = (sentences: readonly Sentence[]) => sentences.map(({ words }) => words)

const isJoined = ({ gap }: Sentence) => !gap.includes('\n')

/** Shorter sentences can be identical by chance. */
const MIN_DISTINCT_LENGTH = 12
/** With more candidates for joined sentences than this, none are split. */
const MAX_JOINED = 100
/** Limits the pairwise comparison that finds sentences that were both moved and edited, in characters. */
const MAX_COMPARED = 500_000
/** Texts with more changed sentences than this aren't merged but treated as one conflict. */
const MAX_TRACKED = 6000

/** Splits sentences that were joined without a full stop or space between them in the same way as in the other version. */
function splitLike(others: readonly Sentence[], sentences: readonly Sentence[]): readonly Sentence[] {
  const [known, own] = [new Set(wordingsOf(others)), new Set(wordingsOf(sentences))]
  const joined = [...known].filter((words) => words.length >= MIN_DISTINCT_LENGTH && !own.has(words))
  if (joined.length > MAX_JOINED) return sentences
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

/** Maps each sentence of a version to the sentence it came from in the previous one. */
type Origins = Map<Sentence, Sentence | undefined>

function findOrigins(former: readonly Sentence[], later: readonly Sentence[]): Origins {
  const [before, after] = [wordingsOf(former), wordingsOf(later)]
  const places = [...after.keys()]
  const origins = new Map([
    [-1, -1],
    [after.length, before.length],
  ])
  const gone = new Set(before.keys())
  function pair(place: number, origin: number) {
    origins.set(place, origin)
    gone.delete(origin)
  }
  /** Pairs unmatched sentences next to matched ones. */
  function spread(isMadeOf: (one: Sentence, other: Sentence) => boolean) {
    for (const step of [1, -1])
      for (const place of step > 0 ? places : places.toReversed()) {
        if (origins.has(place)) continue
        const origin = (origins.get(place - step) ?? Number.NaN) + step
        if (gone.has(origin) && isMadeOf(former[origin]!, later[place]!)) pair(place, origin)
      }
  }
  const single = findUnique(before)
  for (const [words, place] of findUnique(after)) {
    const origin = single.get(words) ?? -1
    if (place >= 0 && origin >= 0) pair(place, origin)
  }
  spread((one, other) => one.words === other.words)
  const fresh = places.filter((place) => !origins.has(place))
  const lettersIn = (texts: readonly string[], places: Iterable<number>) =>
    [...places].reduce((sum, place) => sum + texts[place]!.length, 0)
  if (lettersIn(before, gone) * fresh.length + lettersIn(after, fresh) * gone.size <= MAX_COMPARED) {
    const heirs = fresh.flatMap((place) =>
      [...gone].map((origin) => ({ place, origin, alike: similarity(before[origin]!, after[place]!) })),
    )
    for (const { place, origin, alike } of heirs.toSorted((one, other) => other.alike - one.alike))
      if (alike > MIN_SIMILARITY && !origins.has(place) && gone.has(origin)) pair(place, origin)
  } else spread((one, other) => areSimilar(one.words, other.words))
  spread((one, other) => isJoined(one) === isJoined(other))
  return new Map(later.map((sentence, place) => [sentence, former[origins.get(place)!]]))
}

/** Whether a sentence contains most words of another one. */
function containsMostOf(sentence: string, other: string) {
  const [words, others] = [new Set(wordsIn(sentence)), wordsIn(other)]
  return others.filter((word) => words.has(word)).length >= others.length * MIN_SIMILARITY
}

/**
 * When one version has joined two sentences and the other has changed them, they count as one sentence in both. Otherwise the user
 * would choose between the joined sentence and one half, and lose the other half.
 */
function joinLike(former: readonly Sentence[], versions: readonly Origins[]) {
  const heirs = versions.map((version) => new Map([...version].map(([sentence, origin]) => [origin, sentence])))
  const orders = versions.map((version) => [...version.keys()])
  const joined = new Map<Sentence, readonly Sentence[]>()
  const join = (one: Sentence, next: Sentence) => {
    const both = { ...one, words: one.words + next.gap + next.mark + next.words }
    joined.set(one, [both]).set(next, [])
    return both
  }
  for (const [place, next] of former.entries()) {
    const one = former[place - 1]
    if (!one || joined.has(one) || !isJoined(next) || isBlock(one.words) || isBlock(next.words)) continue
    for (const version of [0, 1]) {
      const [parts, others] = [version, 1 - version].map((each) => [one, next].map((sentence) => heirs[each]!.get(sentence)))
      const [single, ...more] = parts!.filter(Boolean)
      const [first, second] = others!
      const isChanged = first && second && (first.words !== one.words || second.words !== next.words)
      if (!single || more.length > 0 || !isChanged || ![one, next].every(({ words }) => containsMostOf(single.words, words))) continue
      const order = orders[1 - version]!
      if (!isJoined(second) || order[order.indexOf(first) + 1] !== second) continue
      const both = join(one, next)
      versions[version]!.set(single, both)
      versions[1 - version]!.set(first, both)
      join(first, second)
      break
    }
  }
  const read = (sentence: Sentence) => joined.get(sentence) ?? [sentence]
  const readVersion = (version: Origins): Origins =>
    new Map([...version].flatMap(([sentence, origin]) => read(sentence).map((each) => [each, origin] as const)))
  return { former: former.flatMap(read), versions: versions.map(readVersion) }
}

/** The sentences of a version, by the sentence they came from. New sentences are their own key. */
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

/** When both sides added the same sentence, keep one copy. Short sentences are only matched at the same position. */
function findSame(before: Version, theirs: Version) {
  const added = new Map([...theirs].filter(([origin]) => !before.has(origin)).map(([origin, { words }]) => [words, origin]))
  return (sentence: Sentence, previous?: Sentence) => {
    const same = added.get(sentence.words)
    if (!same || (sentence.words.length < MIN_DISTINCT_LENGTH && theirs.get(same)!.previous !== previous)) return sentence
    added.delete(sentence.words)
    return same
  }
}

function readVersions([begun, ...written]: readonly (readonly Sentence[])[]) {
  const parted = written.reduce((sentences, others) => splitLike(others, sentences), begun!)
  const { former, versions } = joinLike(
    parted,
    written.map((sentences) => findOrigins(parted, splitLike(parted, sentences))),
  )
  const [own, others] = versions as [Origins, Origins]
  const before = readVersion(former, (sentence) => sentence)
  const theirs = readVersion([...others.keys()], (sentence) => others.get(sentence) ?? sentence)
  const same = findSame(before, theirs)
  const mine = readVersion([...own.keys()], (sentence, previous) => own.get(sentence) ?? same(sentence, previous))
  return { before, mine, theirs }
}

/** A sentence in each version, and the gap before it in the merged text. */
interface Place {
  gap: string
  before?: string
  mine?: string
  theirs?: string
}

/** Brings the sentences of all versions into one order. */
function arrange({ before, mine, theirs }: Record<'before' | 'mine' | 'theirs', Version>): Place[] {
  const weigh = ({ words }: Sentence) => words.length
  const leftByThem = findUnmoved(before.keys(), theirs.keys(), weigh)
  // When both sides swapped the same two sentences, this weight makes sure that both count as having moved the same one.
  const leftByMe = findUnmoved(before.keys(), mine.keys(), (origin) => weigh(origin) * (leftByThem.has(origin) ? 2 : 1))
  const isMoved = (origin?: Sentence) => origin && before.has(origin) && !(leftByThem.has(origin) && leftByMe.has(origin))
  /** A sentence follows its predecessor wherever that was moved; a new line only does so if the predecessor wasn't moved. */
  const isJoinedIn = (version: Version) => (origin: Sentence) => {
    const sentence = version.get(origin)!
    return isJoined(sentence) || (!GAPS[0]!.test(sentence.gap) && !isMoved(sentence.previous))
  }
  let order = [...before.keys()]
  for (const [version, left] of [
    [theirs, leftByThem],
    [mine, leftByMe],
  ] as const)
    order = mergeOrder(
      order.filter((origin) => left.has(origin) || !version.has(origin)),
      [...version.keys()].filter((origin) => before.has(origin)),
      isJoinedIn(version),
    )
  // New sentences are placed next to their neighbours.
  for (const version of [theirs, mine]) order = mergeOrder(order, version.keys(), isJoinedIn(version))

  let paragraph = new Set<Sentence | undefined>()
  return order.map((origin) => {
    const [was, own, others] = [before, mine, theirs].map((version) => version.get(origin))
    const isMine = own && !leftByMe.has(origin)
    // If the start of a paragraph was deleted, the next sentence starts it, but its gap wasn't edited.
    const isParted = own && was && (!was.previous || mine.has(was.previous))
    const merged = (name: 'gap' | 'mark') => (isMine || (isParted && own[name] !== was[name]) ? own : (others ?? own ?? was))![name]
    // A sentence whose predecessor was moved to another paragraph starts a paragraph of its own.
    const isThere = [own, others].some((each) => each && isJoined(each) && paragraph.has(each.previous))
    const gap = isThere || merged('gap').includes('\n') ? merged('gap') : PARAGRAPH
    if (GAPS[0]!.test(gap)) paragraph = new Set()
    paragraph.add(origin)
    // If a sentence was replaced by an unrelated one, the new one keeps its own list or heading marker.
    const isOne = [own, others].every((each) => !was || !each || each.words === was.words || areSimilar(each.words, was.words))
    const wording = (sentence: Sentence) => (isOne ? merged('mark') : sentence.mark) + sentence.words
    return { gap, before: was && wording(was), mine: own && wording(own), theirs: others && wording(others) }
  })
}

const lineEnds = (gap: string) => gap.split('\n').length

/** Joins pieces, each after the widest gap since the previous one. Pieces without text are skipped. */
function join(pieces: readonly { gap: string; text?: string }[]): string | undefined {
  const joined: string[] = []
  let widest = ''
  for (const { gap, text } of pieces) {
    if (!widest || lineEnds(gap) > lineEnds(widest)) widest = gap
    if (text === undefined) continue
    const last = joined.pop()
    const marks = last === undefined || /[\S\n]/.test(widest) ? '' : sharedMarks(last, text)
    if (last !== undefined) joined.push(last.slice(0, last.length - marks.length), widest)
    joined.push(text.slice(marks.length))
    widest = ''
  }
  return joined.length > 0 ? joined.join('') : undefined
}

/** Whether one side rewrote everything, so that nothing is left to align the versions by. */
const isRewritten = (places: readonly Place[]) =>
  (['mine', 'theirs'] as const).some((version) => {
    const [was, is] = (['before', version] as const).map((name) => places.filter((place) => place[name] !== undefined).length)
    const isLeft = places.some((place) => areSimilar(place.before ?? '', place[version] ?? ''))
    return !isLeft && (was !== 1 || is !== 1)
  })

function mergePlaces(places: readonly Place[], resolveConflict: ResolveConflict, gaps = GAPS): string | undefined {
  const [was, mine, theirs] = (['before', 'mine', 'theirs'] as const).map((version) =>
    join(places.map((place) => ({ gap: place.gap, text: place[version] }))),
  )
  if (mine === was || mine === theirs) return theirs
  if (theirs === was) return mine
  // An edit on one side wins over a deletion on the other.
  if (mine === undefined || theirs === undefined) return mine ?? theirs
  if (was !== undefined && isRewritten(places)) return resolveConflict(mine, theirs)
  const [gap, ...finer] = gaps
  if (gap) return join(splitAtGaps(places, gap).map((piece) => ({ gap: piece[0]!.gap, text: mergePlaces(piece, resolveConflict, finer) })))
  const isOneBlock = was !== undefined && [was, mine, theirs].every((text) => isBlock(text) && areSimilar(was, text))
  return isOneBlock ? mergeVersions([was, mine, theirs], resolveConflict, true) : resolveConflict(mine, theirs)
}

/** Merges three versions of a text, or of a single table or code block (`isInBlock`), whose lines aren't split into sentences. */
function mergeVersions(texts: readonly [string, string, string], resolveConflict: ResolveConflict, isInBlock = false): string | undefined {
  const [, mine, now] = texts
  const { versions, shared } = joinUnchanged(texts.map((text) => (isInBlock ? text.split('\n') : linesOf(text))))
  const read = versions.map((lines) => sentencesOf(lines, (line) => isInBlock || isBlock(line) || shared.has(line)))
  if (read.some(({ length }) => length > MAX_TRACKED)) return resolveConflict(mine, now)
  const followed = readVersions(read)
  for (const [origin, { mark, words }] of followed.theirs)
    if (!followed.before.has(origin) && !followed.mine.has(origin) && resolveConflict(undefined, mark + words) === undefined)
      followed.theirs.delete(origin)
  const places = arrange(followed)
  return isRewritten(places) ? resolveConflict(mine, now) : mergePlaces(places, resolveConflict)
}

/**
 * Merges my changes since `before` into the current text. Changes on one side only are kept, and an edit wins over a deletion. If both
 * sides changed the same passage, `resolveConflict` decides.
 */
export const mergeText = (before: string, mine: string, now: string, resolveConflict: ResolveConflict): string =>
  mine === now ? now : (mergeVersions([before, mine, now], resolveConflict) ?? '')
