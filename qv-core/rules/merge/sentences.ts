// Splits a Markdown text into sentences that can be moved independently.

import { isBlock, linesOf } from './lines'

export interface Sentence {
  /** Separates it from the previous sentence: a space, a line break or a paragraph break. */
  gap: string
  /** The Markdown prefix of a heading, quotation or list item. */
  mark: string
  words: string
}

const MARK = /^\s*(?:(?:[-*+>]|#{1,6}|\d{1,9}[.)])[ \t]+)*(?:\[[ xX]\](?:[ \t]+|$))?/
const BEFORE_SENTENCE = /( \\n |(?<=[.!?…]["'”’»)\]*_]{0,5}) +(?=\S)|(?<=[。！？][」』”’）]{0,5})(?![。！？」』”’）\]*_~=]))/

export const PARAGRAPH = '\n\n'
/** Separators of paragraphs, lines and sentences. */
export const GAPS = [/\n\s*\n/, /\n/, /^/]

const MARKS = /\*\*|\*|__|~~|==/g

const isWord = (character = '') => /[\p{L}\p{N}]/u.test(character)

/** The emphasis marks that are open after a text, given those that were open before it. */
function openAfter(text: string, before: readonly string[]): readonly string[] {
  let open = before
  for (const { 0: mark, index } of text.matchAll(/\\.|`[^`]*`|\*\*|\*|__|~~|==/g)) {
    const canOpen = !/^[\\`]/.test(mark) && !isWord(text[index - 1]) && /\S/.test(text[index + mark.length] ?? '')
    if (open.includes(mark)) open = open.filter((each) => each !== mark)
    else if (canOpen) open = [...open, mark]
  }
  return open
}

/** Groups the parts into pieces that are separated by the given kind of gap. */
export function splitAtGaps<Part extends { gap: string }>(parts: readonly Part[], gap: RegExp): Part[][] {
  const pieces: Part[][] = []
  for (const part of parts) {
    if (pieces.length === 0 || gap.test(part.gap)) pieces.push([])
    pieces.at(-1)!.push(part)
  }
  return pieces
}

/** Emphasis such as "**" may span several sentences. Each gets marks of its own, so that it can be moved. */
function markEach(sentences: Sentence[]): Sentence[] {
  let open: readonly string[] = []
  const marked = sentences.map((sentence) => {
    const before = open
    open = openAfter(sentence.words, before)
    return { ...sentence, words: [...before, sentence.words, ...open.toReversed()].join('') }
  })
  // A mark that is never closed is plain text.
  return open.length > 0 ? sentences : marked
}

function readLine(line: string): Sentence[] {
  const [mark] = MARK.exec(line)!
  const text = line.slice(mark.length)
  const [words, ...others] = text.split(BEFORE_SENTENCE)
  const sentences = [{ gap: '', mark, words: words! }]
  for (let at = 0; at < others.length; at += 2) sentences.push({ gap: others[at]!, mark: '', words: others[at + 1]! })
  return sentences.length > 1 && /[*_~=]/.test(text) ? splitAtGaps(sentences, /\S/).flatMap(markEach) : sentences
}

/** The sentences of all lines. Lines for which `isWhole` is true aren't split. */
export function sentencesOf(lines: readonly string[], isWhole = isBlock): readonly Sentence[] {
  const sentences: Sentence[] = []
  let gap = PARAGRAPH
  for (const line of lines) {
    if (!line.trim()) gap += line
    else
      for (const sentence of isWhole(line) ? [{ gap: '', mark: '', words: line }] : readLine(line)) {
        gap += sentence.gap
        if (!sentence.mark && !sentence.words) continue
        sentences.push({ ...sentence, gap })
        gap = ''
      }
    gap += '\n'
  }
  return sentences
}

const marksAtStart = (text: string): readonly string[] => /^[*_~=]*/.exec(text)![0].match(MARKS) ?? []

/** The emphasis marks that end one sentence and start the next one on the same line, where they can be left out. */
export function sharedMarks(sentence: string, next: string): string {
  const begun = marksAtStart(next)
  if (begun.length === 0) return ''
  const ended = marksAtStart([...sentence.slice(-20)].reverse().join(''))
  const differs = begun.findIndex((mark, place) => mark !== ended[place])
  return begun.slice(0, differs < 0 ? undefined : differs).join('')
}

/** The paragraphs, lines and sentences of a text, any of which can be part of a conflict. */
export const piecesOf = (text: string) => [
  ...GAPS.slice(0, 2).flatMap((gap) => text.split(gap)),
  ...sentencesOf(linesOf(text)).map(({ mark, words }) => mark + words),
]
