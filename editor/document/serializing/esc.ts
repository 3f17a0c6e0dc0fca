import { toStoredUrl } from '../parsing/url'
import { TAG } from '../parsing/verbatimRule'

const WORD = /[\p{L}\p{N}]/u
const ENTITY = /^&(?:#\d+|#x[\da-f]+|[a-z][a-z\d]*);/i

type Surroundings = {
  /** The preceding character of the source, or empty at the start of a line. */
  before?: string
  /** The following character of the source, or empty at the end of a line. */
  after?: string
  /** The delimiters of marks in the same line. */
  delimiters?: string
  isLinked?: boolean
}

/** A run of equal characters, what surrounds it, and `rest`, the text from the run on. */
type DelimiterPosition = { run: string; previous: string; next: string; rest: string; after: string; delimiters: string }

/**
 * Whether a doubled character is a delimiter, such as "==". Before a space it could only close a mark, so it needs no escape if the line
 * has no such mark.
 */
function isPair({ run, previous, next, delimiters }: DelimiterPosition): boolean {
  const isDoubled = run.length > 1 || previous === run[0] || next === run[0]
  return isDoubled && (delimiters.includes(run[0]) || /\S/.test(next))
}

/** Whether "<" could start a tag or a URL in angle brackets. "<3" doesn't. */
function isTag({ next, rest, after }: DelimiterPosition): boolean {
  const [word] = /^<\S*/.exec(rest)!
  return /[a-z/!?]/i.test(next) || word.includes('@') || (word === rest && after !== '')
}

/** "_" and "==" only have a meaning at the edge of a word. */
const isWithinWord = ({ previous, next }: DelimiterPosition) => WORD.test(previous) && WORD.test(next)

/** Whether a run of this character must be escaped. Special characters that aren't listed always must be. */
const MARKUP: Record<string, (position: DelimiterPosition) => boolean> = {
  _: (position) => !isWithinWord(position),
  '=': (position) => isPair(position) && !isWithinWord(position),
  '!': (position) => isPair(position) || (position.next === '[' && position.rest.length === position.run.length),
  '<': isTag,
  '&': ({ rest }) => ENTITY.test(rest),
}

/** Escapes all characters that would be parsed as Markdown. */
export function esc(text: string, { before = '', after = '', delimiters = '', isLinked = false }: Surroundings = {}): string {
  const tag = isLinked ? null : TAG.exec(text)
  if (tag) {
    const end = tag.index + tag[0].length
    const front = esc(text.slice(0, tag.index), { before, after: '[', delimiters })
    const rest = esc(text.slice(end), { before: ']', after, delimiters })
    return front + tag[0] + rest.replace(/^\(/, '\\(')
  }
  return text.replace(/=+|!+|[\\`*~[\]_<&]/g, (run, index: number) => {
    const next = text[index + run.length] ?? after
    const position = { run, previous: text[index - 1] ?? before, next, rest: text.slice(index), after, delimiters }
    return !MARKUP[run[0]] || MARKUP[run[0]](position) ? run.replace(/./g, '\\$&') : run
  })
}

/** Escapes the start of a line, so that it isn't parsed as a heading, quote, list or notice. The smiley ":!:" isn't escaped. */
export function escapeLineStart(source: string): string {
  return source.replace(/^(\d+)([.)])/, '$1\\$2').replace(/^(?:[#\-+>]|:(?!!:))/, '\\$&')
}

/** Converts the text of a message to Markdown. All lines stay in one paragraph. */
export const messageToMarkdown = (text: string) =>
  escapeLineStart(
    text
      .trim()
      .split(/\s*?\n/)
      .map((line) => esc(line))
      .join(' \\n '),
  )

/** Converts plain text to Markdown. Each line becomes a paragraph. */
export const plainTextToMarkdown = (text: string) =>
  text
    .split(/\s*\n\s*/)
    .filter(Boolean)
    .map((line) => escapeLineStart(esc(line)))
    .join('\n\n')

/** Escapes a URL for use in a Markdown link or image. */
export function escapeUrl(url: string): string {
  const stored = toStoredUrl(url)
  return stored
    .replace(/\\/g, '\\\\')
    .replace(/&(?:#\d+|#x[\da-f]+|[a-z][a-z\d]*);/gi, '\\$&')
    .replace(/^</, '\\<')
}
