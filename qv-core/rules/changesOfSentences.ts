// Reads a text as people write it, with its markup, in sentences that can be moved one by one.

export interface Sentence {
  /** What parts it from the one before: a blank, or the end of a line or of a paragraph. */
  gap: string
  /** What makes it a heading, a quotation or an item of a list. */
  mark: string
  words: string
}

const BEFORE_SENTENCES =
  /(\n\s*| \\n |(?<=[.!?…]["'”’»)\]*_]{0,5}) +(?=\S)|(?<=[。！？][」』”’）]{0,5})(?![。！？」』”’）\]*_~=]))((?:(?:[-*+>]|#{1,6}|\d{1,9}[.)])[ \t]+)*)/

export const PARAGRAPH = '\n\n'
/** What parts the larger pieces of a text, and the smaller ones within them. */
export const GAPS = [/\n\s*\n/, /\n/, /^/]

const MARKS = /\*\*|\*|__|~~|==/g

const isWord = (character = '') => /[\p{L}\p{N}]/u.test(character)

/** The marks that are open behind a text, when these were open before it. */
function openAfter(text: string, before: readonly string[]): readonly string[] {
  let open = before
  for (const { 0: mark, index } of text.matchAll(/\\.|`[^`]*`|\*\*|\*|__|~~|==/g)) {
    const canOpen = !/^[\\`]/.test(mark) && !isWord(text[index - 1]) && /\S/.test(text[index + mark.length] ?? '')
    if (open.includes(mark)) open = open.filter((each) => each !== mark)
    else if (canOpen) open = [...open, mark]
  }
  return open
}

/**
 * The sentences of a line. Marks such as "**" may hold for several of them: each gets its own, which it keeps wherever it goes.
 */
function markEach(sentences: readonly string[]): readonly string[] {
  let open: readonly string[] = []
  const marked = sentences.map((sentence) => {
    const before = open
    open = openAfter(sentence, before)
    return [...before, sentence, ...open.toReversed()].join('')
  })
  // What is never closed is no mark.
  return open.length > 0 ? sentences : marked
}

/** The pieces between gaps of one kind. */
export function divide<Part extends { gap: string }>(parts: readonly Part[], gap: RegExp): Part[][] {
  const pieces: Part[][] = []
  for (const part of parts) {
    if (pieces.length === 0 || gap.test(part.gap)) pieces.push([])
    pieces.at(-1)!.push(part)
  }
  return pieces
}

export function sentencesOf(text: string): readonly Sentence[] {
  const [, ...pieces] = (PARAGRAPH + text).split(BEFORE_SENTENCES)
  const sentences: Sentence[] = []
  let empty = ''
  for (let at = 0; at < pieces.length; at += 3) {
    const [gap, mark, words] = pieces.slice(at, at + 3) as [string, string, string]
    const isLine = gap.includes('\n')
    if (mark || words) sentences.push({ gap: empty + gap, mark: isLine ? mark : '', words: isLine ? words : mark + words })
    empty = mark || words ? '' : empty + gap
  }
  return divide(sentences, /\S|\n/).flatMap((line) => {
    const marked = markEach(line.map(({ words }) => words))
    return line.map((sentence, place) => ({ ...sentence, words: marked[place]! }))
  })
}

/** What both have of two sentences that follow each other in a line: there it goes on. */
export function sharedMarks(sentence: string, next: string): string {
  const begun = /^[*_~=]+/.exec(next)?.[0].match(MARKS)
  if (!begun) return ''
  const ended = [...sentence.slice(-20)]
    .reverse()
    .join('')
    .match(/^[*_~=]*/)![0]
    .match(MARKS)
  const differs = begun.findIndex((mark, place) => mark !== ended?.[place])
  return begun.slice(0, differs < 0 ? undefined : differs).join('')
}

/** What can be in dispute of a text. */
export const piecesOf = (text: string) => [
  ...GAPS.slice(0, 2).flatMap((gap) => text.split(gap)),
  ...sentencesOf(text).map(({ mark, words }) => mark + words),
]
