import { findUnique, isBlock, joinUnchanged, splitLines } from './lines'
import { findUnmoved, mergeOrder } from './order'
import { findReopenedMarks, GAPS, PARAGRAPH, type Sentence, splitAtGaps, splitSentences } from './sentences'

// Three-way merge of texts by sentence. `before` is the text that both sides started from, `mine` and `theirs` are what they made of it.
//
// 1. `trackSentences` finds for each sentence of `mine` and `theirs` which sentence of `before` it comes from (its origin).
// 2. `arrange` brings all sentences into one order. Each appears exactly once there, even if it was moved, or its paragraph was split or
//    joined.
// 3. `mergePassages` takes each paragraph, line or sentence from the side that has changed it. Only if both have, it is a conflict.

/**
 * Resolves a conflict by returning the version to keep. If `mine` is undefined, only the other version has the sentence. Return undefined
 * to remove it.
 */
type ResolveConflict = (mine: string | undefined, theirs: string) => string | undefined

const wordsIn = (text: string) => text.match(/[\p{L}\p{M}\p{N}]+/gu) ?? []

/** From 0 to 1: the share of common characters at the beginning and end, or of common words, whichever is higher. */
function similarity(one: string, other: string): number {
  const shorter = Math.min(one.length, other.length)
  let [start, end] = [0, 0]
  while (start < shorter && one[start] === other[start]) start++
  while (end < shorter - start && one.at(-1 - end) === other.at(-1 - end)) end++
  const [words, otherWords] = [wordsIn(one), wordsIn(other)]
  const otherSet = new Set(otherWords)
  const sharedWords = (2 * words.filter((word) => otherSet.has(word)).length) / Math.max(words.length + otherWords.length, 1)
  return Math.max((start + end) / Math.max(shorter, 1), sharedWords)
}

const MIN_SIMILARITY = 0.5

/** Whether one text is probably an edited version of the other. */
const areSimilar = (one: string, other: string) => similarity(one, other) > MIN_SIMILARITY

const textsOf = (sentences: readonly Sentence[]) => sentences.map(({ text }) => text)

/** Whether the sentence continues the line of the previous one. */
const isOnSameLine = ({ gap }: Sentence) => !gap.includes('\n')

/** Shorter sentences can be identical by chance. */
const MIN_DISTINCT_LENGTH = 12
/** With more candidates than this, `splitLike` splits nothing: it compares each of them with every sentence. */
const MAX_JOINED = 100
/** Limits the pairwise comparison that finds sentences that were both moved and edited, in characters. */
const MAX_COMPARED = 500_000
/** Texts with more changed sentences than this aren't merged but treated as one conflict. */
const MAX_TRACKED = 6000

/**
 * Splits sentences where `others` has a sentence of its own. This finds sentences that were joined without a full stop or space between
 * them, and so look like one.
 */
function splitLike(others: readonly Sentence[], sentences: readonly Sentence[]): readonly Sentence[] {
  const [otherTexts, ownTexts] = [new Set(textsOf(others)), new Set(textsOf(sentences))]
  const candidates = [...otherTexts].filter((text) => text.length >= MIN_DISTINCT_LENGTH && !ownTexts.has(text))
  if (candidates.length > MAX_JOINED) return sentences
  function split(sentence: Sentence, candidate: string): Sentence[] {
    const { text } = sentence
    const isAtStart = text.startsWith(candidate)
    if (otherTexts.has(text) || isBlock(text) || !(isAtStart || text.endsWith(candidate))) return [sentence]
    const end = isAtStart ? candidate.length : text.length - candidate.length
    const [first, second] = [text.slice(0, end).trimEnd(), text.slice(end).trimStart()]
    const gap = text.slice(first.length, text.length - second.length)
    if (!gap && !/[.!?…]$/.test(first)) return [sentence]
    return [
      { ...sentence, text: first },
      { gap, prefix: '', text: second },
    ]
  }
  return candidates.reduce((parts, candidate) => parts.flatMap((sentence) => split(sentence, candidate)), sentences)
}

/** Maps each sentence of a version, in order, to the sentence that it comes from. New sentences have no origin. */
type Origins = Map<Sentence, Sentence | undefined>

function findOrigins(original: readonly Sentence[], current: readonly Sentence[]): Origins {
  const [originalTexts, currentTexts] = [textsOf(original), textsOf(current)]
  const indexes = [...currentTexts.keys()]
  // Maps indexes in `current` to indexes in `original`. The positions before the first sentence match each other, and so do those after the
  // last.
  const origins = new Map([
    [-1, -1],
    [currentTexts.length, originalTexts.length],
  ])
  const unmatched = new Set(originalTexts.keys())
  function match(index: number, origin: number) {
    origins.set(index, origin)
    unmatched.delete(origin)
  }
  /** Matches the neighbours of matched sentences, if the condition holds for them. */
  function matchNeighbours(canMatch: (original: Sentence, current: Sentence) => boolean) {
    for (const step of [1, -1])
      for (const index of step > 0 ? indexes : indexes.toReversed()) {
        if (origins.has(index)) continue
        const origin = (origins.get(index - step) ?? Number.NaN) + step
        if (unmatched.has(origin) && canMatch(original[origin]!, current[index]!)) match(index, origin)
      }
  }

  // Identical sentences.
  const uniqueOriginals = findUnique(originalTexts)
  for (const [text, index] of findUnique(currentTexts)) {
    const origin = uniqueOriginals.get(text) ?? -1
    if (index >= 0 && origin >= 0) match(index, origin)
  }
  matchNeighbours((one, other) => one.text === other.text)

  // Edited sentences, the most similar ones first.
  const remaining = indexes.filter((index) => !origins.has(index))
  const countCharacters = (texts: readonly string[], selected: Iterable<number>) =>
    [...selected].reduce((sum, index) => sum + texts[index]!.length, 0)
  const compared = countCharacters(originalTexts, unmatched) * remaining.length + countCharacters(currentTexts, remaining) * unmatched.size
  if (compared <= MAX_COMPARED) {
    const candidates = remaining.flatMap((index) =>
      [...unmatched].map((origin) => ({ index, origin, score: similarity(originalTexts[origin]!, currentTexts[index]!) })),
    )
    for (const { index, origin, score } of candidates.toSorted((one, other) => other.score - one.score))
      if (score > MIN_SIMILARITY && !origins.has(index) && unmatched.has(origin)) match(index, origin)
  } else matchNeighbours((one, other) => areSimilar(one.text, other.text))

  // Rewritten sentences, by their position alone.
  matchNeighbours((one, other) => isOnSameLine(one) === isOnSameLine(other))
  return new Map(current.map((sentence, index) => [sentence, original[origins.get(index)!]]))
}

/** Checks whether a text contains most words of another one, in any order. */
function containsMostWords(text: string) {
  const words = new Set(wordsIn(text))
  return (other: string) => {
    const otherWords = wordsIn(other)
    return otherWords.filter((word) => words.has(word)).length >= otherWords.length * MIN_SIMILARITY
  }
}

/** Checks whether a text contains all words of another one, in the same order. */
function containsWords(text: string) {
  const join = (each: string) => ` ${wordsIn(each.toLowerCase()).join(' ')} `
  const words = join(text)
  return (other: string) => words.includes(join(other))
}

/**
 * Completes a mapping from sentences to their counterparts in another version. If a sentence has none, but is contained in the counterpart
 * of its neighbour on the same line, it gets the same counterpart.
 */
function matchParts(sentences: readonly Sentence[], counterparts: Map<Sentence, Sentence>, contains: typeof containsWords) {
  // A whole paragraph may be joined into one sentence, whose words are then read only once.
  const checks = new Map<Sentence, (part: string) => boolean>()
  const isPart = (whole: Sentence, { text }: Sentence) => {
    const check = checks.get(whole) ?? contains(whole.text)
    checks.set(whole, check)
    return check(text)
  }
  for (const step of [-1, 1])
    for (const index of step < 0 ? sentences.keys() : [...sentences.keys()].reverse()) {
      const [sentence, neighbour] = [sentences[index]!, sentences[index + step]]
      if (counterparts.has(sentence) || !neighbour || !isOnSameLine(step < 0 ? sentence : neighbour)) continue
      const whole = counterparts.get(neighbour)
      if (whole && isPart(whole, sentence)) counterparts.set(sentence, whole)
    }
  return counterparts
}

/**
 * When one side has joined or split sentences that the other has changed, all their parts count as a single sentence in all versions.
 * Otherwise the user would choose between the whole and one of its parts, and the other parts would be lost or appear twice.
 */
function joinAlike(original: readonly Sentence[], versions: readonly Origins[]) {
  const orders = versions.map((version) => [...version.keys()])
  const pairs = versions.map((version) => [...version].filter((pair): pair is [Sentence, Sentence] => pair[1] !== undefined))
  // Joined sentences have a common successor, and split ones a common origin. An unrelated new sentence may share many words with its
  // neighbour, so the parts of a split sentence must be unchanged.
  const successors = pairs.map((each) =>
    matchParts(original, new Map(each.map(([sentence, origin]) => [origin, sentence])), containsMostWords),
  )
  const origins = pairs.map((each, version) => matchParts(orders[version]!, new Map(each), containsWords))
  const isJoined = (sentence: Sentence, previous: Sentence) =>
    isOnSameLine(sentence) && successors.some((each) => each.has(sentence) && each.get(sentence) === each.get(previous))
  const groups: Sentence[][] = []
  for (const [index, sentence] of original.entries())
    if (index > 0 && isJoined(sentence, original[index - 1]!)) groups.at(-1)!.push(sentence)
    else groups.push([sentence])

  // The sentences of both versions that belong to each group, in their order.
  const groupOf = new Map(groups.flatMap((group) => group.map((sentence) => [sentence, group])))
  const sidesOf = new Map(groups.map((group) => [group, versions.map((): Sentence[] => [])]))
  for (const [version, order] of orders.entries())
    for (const sentence of order) {
      const group = groupOf.get(origins[version]!.get(sentence)!)
      if (group) sidesOf.get(group)![version]!.push(sentence)
    }

  const replacements = new Map<Sentence, readonly Sentence[]>()
  function join([first, ...others]: readonly Sentence[]): Sentence {
    const joined = { ...first!, text: first!.text + others.map(({ gap, prefix, text }) => gap + prefix + text).join('') }
    for (const sentence of others) replacements.set(sentence, [])
    replacements.set(first!, [joined])
    return joined
  }
  for (const [group, sides] of sidesOf) {
    if ([group, ...sides].every(({ length }) => length === 1) || group.some(({ text }) => isBlock(text))) continue
    const areChanged = sides.every((side) => side.length !== group.length || side.some(({ text }, index) => text !== group[index]!.text))
    const areAdjacent = sides.every((side, version) => {
      const start = orders[version]!.indexOf(side[0]!)
      return side.every((sentence, index) => orders[version]![start + index] === sentence && (!index || isOnSameLine(sentence)))
    })
    const areComplete = successors.every((each) => group.every((sentence) => each.has(sentence)))
    if (!areChanged || !areAdjacent || !areComplete) continue
    const origin = join(group)
    for (const [version, side] of sides.entries()) {
      versions[version]!.set(side[0]!, origin)
      join(side)
    }
  }
  const replace = (sentence: Sentence) => replacements.get(sentence) ?? [sentence]
  const replaceIn = (version: Origins): Origins =>
    new Map([...version].flatMap(([sentence, origin]) => replace(sentence).map((each) => [each, origin] as const)))
  return { original: original.flatMap(replace), versions: versions.map(replaceIn) }
}

/**
 * The sentences of a version, in order, by their origin. New sentences are their own origin. `previous` is the origin of the sentence
 * before.
 */
type Version = Map<Sentence, Sentence & { previous?: Sentence }>

function createVersion(sentences: Iterable<Sentence>, originOf: (sentence: Sentence, previous?: Sentence) => Sentence) {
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
function matchAdditions(before: Version, theirs: Version) {
  const additions = new Map([...theirs].filter(([origin]) => !before.has(origin)).map(([origin, { text }]) => [text, origin]))
  return (sentence: Sentence, previous?: Sentence) => {
    const origin = additions.get(sentence.text)
    if (!origin || (sentence.text.length < MIN_DISTINCT_LENGTH && theirs.get(origin)!.previous !== previous)) return sentence
    additions.delete(sentence.text)
    return origin
  }
}

/** Finds the origin of every sentence in three versions: the common ancestor, mine and theirs. */
function trackSentences([ancestor, ...edited]: readonly (readonly Sentence[])[]) {
  const ancestorParts = edited.reduce((sentences, others) => splitLike(others, sentences), ancestor!)
  const { original, versions } = joinAlike(
    ancestorParts,
    edited.map((sentences) => findOrigins(ancestorParts, splitLike(ancestorParts, sentences))),
  )
  const [myOrigins, theirOrigins] = versions as [Origins, Origins]
  const before = createVersion(original, (sentence) => sentence)
  const theirs = createVersion(theirOrigins.keys(), (sentence) => theirOrigins.get(sentence) ?? sentence)
  const findAddition = matchAdditions(before, theirs)
  const mine = createVersion(myOrigins.keys(), (sentence, previous) => myOrigins.get(sentence) ?? findAddition(sentence, previous))
  return { before, mine, theirs }
}

/** A sentence as it is in each version, and the gap before it in the merged text. */
interface Passage {
  gap: string
  before?: string
  mine?: string
  theirs?: string
}

/** Brings the sentences of all versions into one order. */
function arrange({ before, mine, theirs }: Record<'before' | 'mine' | 'theirs', Version>): Passage[] {
  const weigh = ({ text }: Sentence) => text.length
  const unmovedByThem = findUnmoved(before.keys(), theirs.keys(), weigh)
  // When both sides swapped the same two sentences, this weight makes sure that both count as having moved the same one.
  const unmovedByMe = findUnmoved(before.keys(), mine.keys(), (origin) => weigh(origin) * (unmovedByThem.has(origin) ? 2 : 1))
  const isMoved = (origin?: Sentence) => origin && before.has(origin) && !(unmovedByThem.has(origin) && unmovedByMe.has(origin))
  /**
   * Whether a sentence stays directly after the previous one. On the same line it always does, on a new line only if the previous one
   * wasn't moved.
   */
  const followsPrevious = (version: Version) => (origin: Sentence) => {
    const sentence = version.get(origin)!
    return isOnSameLine(sentence) || (!GAPS[0]!.test(sentence.gap) && !isMoved(sentence.previous))
  }
  let order = [...before.keys()]
  for (const [version, unmoved] of [
    [theirs, unmovedByThem],
    [mine, unmovedByMe],
  ] as const)
    order = mergeOrder(
      order.filter((origin) => unmoved.has(origin) || !version.has(origin)),
      [...version.keys()].filter((origin) => before.has(origin)),
      followsPrevious(version),
    )
  // New sentences are placed next to their neighbours.
  for (const version of [theirs, mine]) order = mergeOrder(order, version.keys(), followsPrevious(version))

  let paragraph = new Set<Sentence | undefined>()
  return order.map((origin) => {
    const [original, mySentence, theirSentence] = [before, mine, theirs].map((version) => version.get(origin))
    const isMovedByMe = mySentence && !unmovedByMe.has(origin)
    // If I deleted the start of a paragraph, the next sentence has a new gap, but not because I changed it.
    const isStartKept = mySentence && original && (!original.previous || mine.has(original.previous))
    const merge = (name: 'gap' | 'prefix') =>
      (isMovedByMe || (isStartKept && mySentence[name] !== original[name]) ? mySentence : (theirSentence ?? mySentence ?? original))![name]
    // A sentence whose predecessor was moved to another paragraph starts a paragraph of its own.
    const isInParagraph = [mySentence, theirSentence].some((each) => each && isOnSameLine(each) && paragraph.has(each.previous))
    const gap = isInParagraph || merge('gap').includes('\n') ? merge('gap') : PARAGRAPH
    if (GAPS[0]!.test(gap)) paragraph = new Set()
    paragraph.add(origin)
    // If a sentence was replaced by an unrelated one, the new one keeps its own list or heading prefix.
    const isSameSentence = [mySentence, theirSentence].every(
      (each) => !original || !each || each.text === original.text || areSimilar(each.text, original.text),
    )
    const textOf = (sentence?: Sentence) => sentence && (isSameSentence ? merge('prefix') : sentence.prefix) + sentence.text
    return { gap, before: textOf(original), mine: textOf(mySentence), theirs: textOf(theirSentence) }
  })
}

const countLines = (gap: string) => gap.split('\n').length

/** Joins parts of a text, each after the widest gap since the previous one. Parts without text are skipped. */
function joinParts(parts: readonly { gap: string; text?: string }[]): string | undefined {
  const joined: string[] = []
  let widest = ''
  for (const { gap, text } of parts) {
    if (!widest || countLines(gap) > countLines(widest)) widest = gap
    if (text === undefined) continue
    const previous = joined.pop()
    const marks = previous === undefined || /[\S\n]/.test(widest) ? '' : findReopenedMarks(previous, text)
    if (previous !== undefined) joined.push(previous.slice(0, previous.length - marks.length), widest)
    joined.push(text.slice(marks.length))
    widest = ''
  }
  return joined.length > 0 ? joined.join('') : undefined
}

/** Whether one side rewrote everything, so that nothing is left to align the versions by. */
const isRewritten = (passages: readonly Passage[]) =>
  (['mine', 'theirs'] as const).some((version) => {
    const [countBefore, count] = (['before', version] as const).map(
      (name) => passages.filter((passage) => passage[name] !== undefined).length,
    )
    const hasSimilar = passages.some((passage) => areSimilar(passage.before ?? '', passage[version] ?? ''))
    return !hasSimilar && (countBefore !== 1 || count !== 1)
  })

/** Merges passages as a whole if only one side has changed them, and otherwise by paragraph, then by line, then by sentence. */
function mergePassages(passages: readonly Passage[], resolveConflict: ResolveConflict, gaps = GAPS): string | undefined {
  const [before, mine, theirs] = (['before', 'mine', 'theirs'] as const).map((version) =>
    joinParts(passages.map((passage) => ({ gap: passage.gap, text: passage[version] }))),
  )
  if (mine === before || mine === theirs) return theirs
  if (theirs === before) return mine
  // An edit on one side wins over a deletion on the other.
  if (mine === undefined || theirs === undefined) return mine ?? theirs
  if (before !== undefined && isRewritten(passages)) return resolveConflict(mine, theirs)
  const [gap, ...finerGaps] = gaps
  if (gap) {
    const groups = splitAtGaps(passages, gap)
    return joinParts(groups.map((group) => ({ gap: group[0]!.gap, text: mergePassages(group, resolveConflict, finerGaps) })))
  }
  const isSameBlock = before !== undefined && [before, mine, theirs].every((text) => isBlock(text) && areSimilar(before, text))
  return isSameBlock ? mergeVersions([before, mine, theirs], resolveConflict, true) : resolveConflict(mine, theirs)
}

/** Merges three versions of a text, or of a single table or code block (`isInBlock`), whose lines aren't split into sentences. */
function mergeVersions(texts: readonly [string, string, string], resolveConflict: ResolveConflict, isInBlock = false): string | undefined {
  const [, mine, theirs] = texts
  const { versions, unchanged } = joinUnchanged(texts.map((text) => (isInBlock ? text.split('\n') : splitLines(text))))
  const sentences = versions.map((lines) => splitSentences(lines, (line) => isInBlock || isBlock(line) || unchanged.has(line)))
  if (sentences.some(({ length }) => length > MAX_TRACKED)) return resolveConflict(mine, theirs)
  const tracked = trackSentences(sentences)
  for (const [origin, { prefix, text }] of tracked.theirs) {
    const isTheirAddition = !tracked.before.has(origin) && !tracked.mine.has(origin)
    if (isTheirAddition && resolveConflict(undefined, prefix + text) === undefined) tracked.theirs.delete(origin)
  }
  const passages = arrange(tracked)
  return isRewritten(passages) ? resolveConflict(mine, theirs) : mergePassages(passages, resolveConflict)
}

/**
 * Merges my changes since `before` into the current text (`theirs`). Changes on one side only are kept, and an edit wins over a deletion.
 * If both sides changed the same passage, `resolveConflict` decides.
 */
export const mergeText = (before: string, mine: string, theirs: string, resolveConflict: ResolveConflict): string =>
  mine === theirs ? theirs : (mergeVersions([before, mine, theirs], resolveConflict) ?? '')
