import { findUnmoved } from './order'

// Three-way merge of texts by line. In Markdown, a line is a paragraph, a heading, a list item or a table row. `before` is the text that
// both sides started from, `mine` and `theirs` are what they made of it.

/**
 * Resolves a conflict by returning the version to keep. It is also called with the whole stored text and without `mine`: return undefined
 * if the user has already replaced that text.
 */
type ResolveConflict = (mine: string | undefined, theirs: string) => string | undefined

interface Line {
  /** The line breaks that separate it from the previous line. */
  gap: string
  /** The number of a list item. It isn't compared, because it changes when an item is added before it. */
  number: string
  text: string
}

const CODE_FENCE = /^[\s\d.>*-]*`{3,}[^`]*$/
const TABLE_RULER = /^\s*\|:?--/

/** A code block counts as one line, and so do the header and the ruler of a table. In pieces, they would break the text around them. */
function splitLines(text: string): Line[] {
  const lines: Line[] = []
  let isInCode = false
  let highest = 0
  for (const [, gap = '', start = '', rest = ''] of text.matchAll(/(\n*)( *\d+(?=[.)] ))?([^\n]+)/g)) {
    // Lists count from 1. Other numbers, as in "24. December", are part of the text.
    const isListItem = Number.parseInt(start, 10) <= highest + 1
    if (isListItem) highest = Math.max(highest, Number.parseInt(start, 10))
    const [number, line] = isListItem ? [start, rest] : ['', start + rest]
    const previous = lines.at(-1)
    if (previous && (isInCode || TABLE_RULER.test(line))) previous.text += gap + number + line
    else lines.push({ gap, number, text: line })
    if (CODE_FENCE.test(line)) isInCode = !isInCode
  }
  // "1. May" and "2. May" are different lines.
  const unique = findUnique(lines)
  return lines.map((line) => (unique.has(line.text) ? line : { ...line, number: '', text: line.number + line.text }))
}

/** Keeps the longest gap where lines were removed. Without a blank line above it, a list can become a part of the paragraph before. */
function joinLines(lines: readonly Line[]): string {
  let [joined, longestGap] = ['', '']
  for (const { gap, number, text } of lines) {
    if (gap.length > longestGap.length) longestGap = gap
    if (!text) continue
    joined += (joined && (longestGap || '\n\n')) + number + text
    longestGap = ''
  }
  return joined
}

/** The index of each line that occurs exactly once. */
function findUnique(lines: readonly Line[]): Map<string, number> {
  const indexes = new Map<string, number>()
  for (const [index, { text }] of lines.entries()) indexes.set(text, indexes.has(text) ? -1 : index)
  return new Map([...indexes].filter(([, index]) => index >= 0))
}

/** What a version made of each line, or undefined if it was removed, and the lines that were added before each line and at the end. */
function editsIn(before: readonly Line[], after: readonly Line[]) {
  const lines: (Line | undefined)[] = []
  const added: Line[][] = [...before, undefined].map(() => [])
  const [unique, uniqueAfter] = [findUnique(before), findUnique(after)]
  const unmoved = findUnmoved(unique.keys(), uniqueAfter.keys())
  let start = 0
  for (const text of [...unmoved].toReversed().concat('')) {
    const [index, indexAfter] = text ? [unique.get(text)!, uniqueAfter.get(text)!] : [before.length, after.length]
    // The lines between two unchanged ones correspond to each other in their order. Lines that were moved here replace none of them.
    for (const line of after.slice(start, indexAfter)) {
      if (lines.length < index && !unique.has(line.text)) lines.push(line)
      else added[lines.length]!.push(line)
    }
    lines.length = index
    if (text) lines.push(after[indexAfter])
    start = indexAfter + 1
  }
  return { lines, added }
}

/** Texts with more conflicts than this have so little in common that the user chooses between them as a whole. */
const MAX_CONFLICTS = 20

const isConflict = (before: Line, mine: Line | undefined, theirs: Line | undefined) =>
  mine !== undefined && theirs !== undefined && new Set([before.text, mine.text, theirs.text]).size === 3

/** An edit on one side wins over a removal on the other. A removed line has no text. */
function mergeLine(before: Line, mine: Line | undefined, theirs: Line | undefined, resolveConflict: ResolveConflict): Line {
  if (!mine || !theirs) {
    const remaining = mine ?? theirs
    return remaining && remaining.text !== before.text ? remaining : { gap: before.gap, number: '', text: '' }
  }
  const [edited, other] = mine.text === before.text ? [theirs, mine] : [mine, theirs]
  const merge = (part: 'gap' | 'number') => (edited[part] === before[part] ? other[part] : edited[part])
  if (isConflict(before, mine, theirs))
    return { gap: merge('gap'), number: '', text: resolveConflict(mine.number + mine.text, theirs.number + theirs.text) ?? '' }
  return { gap: merge('gap'), number: merge('number'), text: edited.text }
}

/** Lines that continue a list or table come before a new paragraph. The same line, added by both, is kept once. */
function mergeAdditions(mine: readonly Line[], theirs: readonly Line[]): readonly Line[] {
  const theirLines = new Set(theirs.map(({ number, text }) => number + text))
  const own = mine.filter(({ number, text }) => !theirLines.has(number + text))
  return (own[0]?.gap.length ?? 0) < (theirs[0]?.gap.length ?? 0) ? [...own, ...theirs] : [...theirs, ...own]
}

/**
 * Merges my changes since `before` into the current text (`theirs`). If both sides changed the same line, `resolveConflict` decides. All
 * other changes are kept.
 */
export function mergeText(before: string, mine: string, theirs: string, resolveConflict: ResolveConflict): string {
  if (mine === theirs || resolveConflict(undefined, theirs) === undefined) return mine
  if (mine === before) return theirs
  if (theirs === before) return mine
  const original = splitLines(before)
  const [own, other] = [editsIn(original, splitLines(mine)), editsIn(original, splitLines(theirs))]
  const conflicts = original.filter((line, index) => isConflict(line, own.lines[index], other.lines[index]))
  if (!before.trim() || conflicts.length > MAX_CONFLICTS) return resolveConflict(mine, theirs) ?? ''
  // A line that both sides moved stays where I put it.
  const originals = new Set(original.map(({ text }) => text))
  const moved = new Set(own.added.flatMap((lines) => lines.map(({ text }) => text).filter((text) => originals.has(text))))
  const added = own.added.map((lines, index) =>
    mergeAdditions(
      lines,
      other.added[index]!.filter(({ text }) => !moved.has(text)),
    ),
  )
  const merged = original.flatMap((line, index) => [
    ...added[index]!,
    mergeLine(line, own.lines[index], other.lines[index], resolveConflict),
  ])
  return joinLines([...merged, ...added[original.length]!])
}
