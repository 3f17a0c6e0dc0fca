import { findUnmoved } from './order'

// Three-way merge of texts. `before` is the text that both sides started from, `mine` and `theirs` are what they made of it. Blocks, such as
// paragraphs, lists and tables, are merged as a whole. Only a block that both sides changed is merged line by line.

/**
 * Resolves a conflict by returning the version to keep. It is also called with the whole stored text and without `mine`: return undefined
 * if the user has already replaced that text.
 */
type ResolveConflict = (mine: string | undefined, theirs: string) => string | undefined

type Merge = (before: string, mine: string, theirs: string) => string

/** A block of a text, or a line of a block. */
interface Part {
  /** The line breaks that separate it from the previous part. */
  gap: string
  /** The number of a list item. It isn't compared, because it changes when an item is added before it. */
  number: string
  text: string
}

const CODE_FENCE = /^[\s\d.>*-]*`{3,}[^`]*$/
const NOTICE_FENCE = /^[\s\d.>*-]*:::/
const TABLE_RULER = /^\s*\|:?--/

/** Blocks are separated by blank lines. Code blocks, notices and lists with indented pictures or paragraphs can also contain some. */
function splitBlocks(text: string): Part[] {
  const blocks: Part[] = []
  let fence: RegExp | undefined
  // Without the lookbehind, thousands of line breaks at the end would take minutes.
  for (const [, gap = '', line = ''] of text.matchAll(/(?<!\n)(\n*)([^\n]+)/g)) {
    const previous = blocks.at(-1)
    if (previous && (fence || gap === '\n' || line.startsWith('  '))) previous.text += gap + line
    else blocks.push({ gap: previous ? gap : '', number: '', text: line })
    if (fence?.test(line)) fence = undefined
    else fence ??= [CODE_FENCE, NOTICE_FENCE].find((each) => each.test(line))
  }
  return blocks
}

/** A code block counts as one line, and so do the header and the ruler of a table. In pieces, they would break the text around them. */
function splitLines(text: string): Part[] {
  const lines: Part[] = []
  let isInCode = false
  let highest = 0
  // The gap between two paragraphs of a quote contains a ">".
  for (const [, gap = '', start = '', rest = ''] of text.matchAll(/((?:\n[\s>]*(?=\n))?\n*)( *\d+(?=[.)] ))?([^\n]+)/g)) {
    // Lists count from 1. Other numbers, as in "24. December", are part of the text.
    const isListItem = Number.parseInt(start, 10) <= highest + 1
    if (isListItem) highest = Math.max(highest, Number.parseInt(start, 10))
    const [number, line] = isListItem ? [start, rest] : ['', start + rest]
    const previous = lines.at(-1)
    if (previous && (isInCode || TABLE_RULER.test(line))) previous.text += gap + number + line
    else lines.push({ gap, number, text: line })
    if (CODE_FENCE.test(line)) isInCode = !isInCode
  }
  return lines
}

/** Keeps a blank line where lines were removed. Without it, a list can become a part of the paragraph above. */
function joinParts(parts: readonly Part[]): string {
  let [joined, longestGap] = ['', '']
  for (const { gap, number, text } of parts) {
    if (gap.length > longestGap.length) longestGap = gap
    if (!text) continue
    joined += (joined && ((gap === '\n' ? longestGap : gap) || '\n\n')) + number + text
    longestGap = ''
  }
  return joined
}

/** The index of each part that occurs exactly once. */
function findUnique(parts: readonly Part[]): Map<string, number> {
  const indexes = new Map<string, number>()
  for (const [index, { text }] of parts.entries()) indexes.set(text, indexes.has(text) ? -1 : index)
  return new Map([...indexes].filter(([, index]) => index >= 0))
}

const textOf = ({ number, text }: Part) => number + text
const wordsOf = ({ text }: Part) => new Set(text.toLowerCase().split(/\s+/))

/** Merging delays everybody else, so this is limited: the length of each changed passage, times the number of parts to compare it with. */
const MAX_COMPARISONS = 1_000_000
let comparisonsLeft = MAX_COMPARISONS

/** To be called before the texts of a record are merged. They share the limit, because a record can have hundreds of texts. */
export function resetComparisons() {
  comparisonsLeft = MAX_COMPARISONS
}

/**
 * Finds out what became of each part by the words that are still there. The order of the parts doesn't change. If that would take too long,
 * parts are paired by their position.
 */
function pairParts(before: readonly Part[], after: readonly Part[]): (Part | undefined)[] {
  const comparisons = before.reduce((sum, { text }) => sum + text.length, 0) * after.length
  if (comparisons > comparisonsLeft) return before.map((_, index) => after[index])
  comparisonsLeft -= comparisons
  const [words, wordsAfter] = [before.map(wordsOf), after.map(wordsOf)]
  const scores = words.map((own) => wordsAfter.map((others) => 1 + [...own].filter((word) => others.has(word)).length))
  // The highest sum of scores for the parts from these two on.
  const best = [...before, undefined].map(() => Array.from({ length: after.length + 1 }, () => 0))
  const scoreAsPair = (index: number, other: number) => best[index + 1]![other + 1]! + (scores[index]![other] ?? 0)
  for (let index = before.length - 1; index >= 0; index--) {
    for (let other = after.length - 1; other >= 0; other--) {
      best[index]![other] = Math.max(scoreAsPair(index, other), best[index + 1]![other]!, best[index]![other + 1]!)
    }
  }
  let other = 0
  return before.map((_, index) => {
    while (best[index]![other] !== scoreAsPair(index, other) && best[index]![other] === best[index]![other + 1]) other++
    return best[index]![other] === scoreAsPair(index, other) ? after[other++] : undefined
  })
}

/** What a version made of each part, or undefined if it was removed, and the parts that were added before each part and at the end. */
function editsIn(before: readonly Part[], after: readonly Part[]) {
  const parts: (Part | undefined)[] = []
  const added: Part[][] = [...before, undefined].map(() => [])
  const [unique, uniqueAfter] = [findUnique(before), findUnique(after)]
  const unmoved = findUnmoved(unique.keys(), uniqueAfter.keys())
  let start = 0
  for (const text of [...unmoved].toReversed().concat('')) {
    const [index, indexAfter] = text ? [unique.get(text)!, uniqueAfter.get(text)!] : [before.length, after.length]
    const between = after.slice(start, indexAfter)
    // Parts that were moved here replace none of those that were here.
    const changed = between.filter(({ text }) => !unique.has(text) || !uniqueAfter.has(text))
    const pairs = pairParts(before.slice(parts.length, index), changed)
    const positions = new Map(pairs.map((part, offset) => [part, parts.length + offset + 1]))
    let position = parts.length
    for (const part of between) {
      if (positions.has(part)) position = positions.get(part)!
      else added[position]!.push(part)
    }
    for (const part of pairs) parts.push(part)
    if (text) parts.push(after[indexAfter])
    start = indexAfter + 1
  }
  return { parts, added }
}

/** An edit on one side wins over a removal on the other. A removed part has no text. */
function mergePart(before: Part, mine: Part | undefined, theirs: Part | undefined, mergeConflict: Merge): Part {
  if (!mine || !theirs) {
    const remaining = mine ?? theirs
    return remaining && remaining.text !== before.text ? remaining : { ...before, number: '', text: '' }
  }
  const [edited, other] = mine.text === before.text ? [theirs, mine] : [mine, theirs]
  const merge = (part: 'gap' | 'number') => (edited[part] === before[part] ? other[part] : edited[part])
  if (new Set([before.text, mine.text, theirs.text]).size < 3) return { gap: merge('gap'), number: merge('number'), text: edited.text }
  return { gap: merge('gap'), number: '', text: mergeConflict(textOf(before), textOf(mine), textOf(theirs)) }
}

/** Lines that continue a list or table come before a new paragraph. The same line, added by both, is kept once. */
function mergeAdditions(mine: readonly Part[], theirs: readonly Part[]): readonly Part[] {
  const theirTexts = new Set(theirs.map(textOf))
  const own = mine.filter((part) => !theirTexts.has(textOf(part)))
  return (own[0]?.gap.length ?? 0) < (theirs[0]?.gap.length ?? 0) ? [...own, ...theirs] : [...theirs, ...own]
}

function mergeParts([before, mine, theirs]: readonly Part[][], mergeConflict: Merge): string {
  const [own, other] = [editsIn(before!, mine!), editsIn(before!, theirs!)]
  // A part that both sides moved stays where I put it.
  const unique = findUnique(before!)
  const moved = new Set(own.added.flatMap((parts) => parts.map(({ text }) => text).filter((text) => unique.has(text))))
  const theirAdditions = other.added.map((parts) => parts.filter(({ text }) => !moved.has(text)))
  const added = own.added.map((parts, index) => mergeAdditions(parts, theirAdditions[index]!))
  const merged = before!.flatMap((part, index) => [...added[index]!, mergePart(part, own.parts[index], other.parts[index], mergeConflict)])
  return joinParts([...merged, ...added[before!.length]!])
}

/** Texts with more conflicts than this have so little in common that the user chooses between them as a whole. */
const MAX_CONFLICTS = 20

/**
 * Merges my changes since `before` into the current text (`theirs`). If both sides changed the same line, `resolveConflict` decides. All
 * other changes are kept.
 */
export function mergeText(before: string, mine: string, theirs: string, resolveConflict: ResolveConflict): string {
  if (mine === theirs || resolveConflict(undefined, theirs) === undefined) return mine
  if (mine === before) return theirs
  if (theirs === before) return mine
  let conflicts = 0
  const available = comparisonsLeft
  const merge = (resolve: ResolveConflict) => {
    comparisonsLeft = available
    return mergeParts([before, mine, theirs].map(splitBlocks), (...versions) =>
      conflicts > MAX_CONFLICTS ? '' : mergeParts(versions.map(splitLines), (_, own, other) => resolve(own, other) ?? ''),
    )
  }
  const merged = merge(() => {
    conflicts++
    return ''
  })
  if (!before.trim() || conflicts > MAX_CONFLICTS) return resolveConflict(mine, theirs) ?? ''
  return conflicts > 0 ? merge(resolveConflict) : merged
}
