// Splits a Markdown text into sentences that can be moved independently.

import { isBlock, splitLines } from './lines'

export interface Sentence {
  /** Separates it from the previous sentence: a space, a line break or a paragraph break. */
  gap: string
  /** The Markdown prefix of a heading, quotation or list item. */
  prefix: string
  text: string
}

const PREFIX = /^\s*(?:(?:[-*+>]|#{1,6}|\d{1,9}[.)])[ \t]+)*(?:\[[ xX]\](?:[ \t]+|$))?/
/**
 * A line break (stored as a backslash and "n"), the space after a full stop, or the end of a Chinese or Japanese sentence, which no space
 * follows.
 */
const SENTENCE_GAP = /( \\n |(?<=[.!?…]["'”’»)\]*_]{0,5}) +(?=\S)|(?<=[。！？][」』”’）]{0,5})(?![。！？」』”’）\]*_~=]))/

export const PARAGRAPH = '\n\n'
/** Patterns for the gaps between paragraphs, lines and sentences. The last one matches every gap. */
export const GAPS = [/\n\s*\n/, /\n/, /^/]

const EMPHASIS_MARKS = /\*\*|\*|__|~~|==/g

const isWordCharacter = (character = '') => /[\p{L}\p{N}]/u.test(character)

/** The emphasis marks that are open after a text, given those that were open before it. */
function openMarksAfter(text: string, before: readonly string[]): readonly string[] {
  let open = before
  for (const { 0: mark, index } of text.matchAll(/\\.|`[^`]*`|\*\*|\*|__|~~|==/g)) {
    const canOpen = !/^[\\`]/.test(mark) && !isWordCharacter(text[index - 1]) && /\S/.test(text[index + mark.length] ?? '')
    if (open.includes(mark)) open = open.filter((each) => each !== mark)
    else if (canOpen) open = [...open, mark]
  }
  return open
}

/** Groups parts of a text, starting a new group at each of the given gaps. */
export function splitAtGaps<Part extends { gap: string }>(parts: readonly Part[], gap: RegExp): Part[][] {
  const groups: Part[][] = []
  for (const part of parts) {
    if (groups.length === 0 || gap.test(part.gap)) groups.push([])
    groups.at(-1)!.push(part)
  }
  return groups
}

/** Emphasis such as "**" may span several sentences. Each gets marks of its own, so that it can be moved. */
function closeMarksInEach(sentences: Sentence[]): Sentence[] {
  let open: readonly string[] = []
  const closed = sentences.map((sentence) => {
    const openBefore = open
    open = openMarksAfter(sentence.text, openBefore)
    return { ...sentence, text: [...openBefore, sentence.text, ...open.toReversed()].join('') }
  })
  // A mark that is never closed is plain text.
  return open.length > 0 ? sentences : closed
}

function splitLine(line: string): Sentence[] {
  const [prefix] = PREFIX.exec(line)!
  const content = line.slice(prefix.length)
  // The expression captures the gaps, so texts and gaps alternate.
  const [first, ...others] = content.split(SENTENCE_GAP)
  const sentences = [{ gap: '', prefix, text: first! }]
  for (let index = 0; index < others.length; index += 2) sentences.push({ gap: others[index]!, prefix: '', text: others[index + 1]! })
  return sentences.length > 1 && /[*_~=]/.test(content) ? splitAtGaps(sentences, /\S/).flatMap(closeMarksInEach) : sentences
}

/** The sentences of all lines. Lines for which `isWhole` is true aren't split. */
export function splitSentences(lines: readonly string[], isWhole = isBlock): readonly Sentence[] {
  const sentences: Sentence[] = []
  let gap = PARAGRAPH
  for (const line of lines) {
    if (!line.trim()) gap += line
    else
      for (const sentence of isWhole(line) ? [{ gap: '', prefix: '', text: line }] : splitLine(line)) {
        gap += sentence.gap
        if (!sentence.prefix && !sentence.text) continue
        sentences.push({ ...sentence, gap })
        gap = ''
      }
    gap += '\n'
  }
  return sentences
}

const marksAtStart = (text: string): readonly string[] => /^[*_~=]*/.exec(text)![0].match(EMPHASIS_MARKS) ?? []

/**
 * The emphasis marks that are closed after one sentence and reopened before the next. Both can be dropped when the sentences are joined.
 */
export function findReopenedMarks(sentence: string, next: string): string {
  const opened = marksAtStart(next)
  if (opened.length === 0) return ''
  const closed = marksAtStart([...sentence.slice(-20)].reverse().join(''))
  const difference = opened.findIndex((mark, index) => mark !== closed[index])
  return opened.slice(0, difference < 0 ? undefined : difference).join('')
}

/** The paragraphs, lines and sentences of a text, any of which can be part of a conflict. */
export const passagesOf = (text: string) => [
  ...GAPS.slice(0, 2).flatMap((gap) => text.split(gap)),
  ...splitSentences(splitLines(text)).map((sentence) => sentence.prefix + sentence.text),
]
