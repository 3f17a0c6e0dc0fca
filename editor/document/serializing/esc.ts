import { toStoredUrl } from '../parsing/url'
import { TAG } from '../parsing/verbatimRule'

const WORD = /[\p{L}\p{N}]/u
const ENTITY = /^&(?:#\d+|#x[\da-f]+|[a-z][a-z\d]*);/i

type Surroundings = {
  /** The character of the source before the text, none at the start of a line. */
  before?: string
  /** The character of the source behind the text, none at the end of a line. */
  after?: string
  /** The characters that delimit marks elsewhere in the line. */
  delimiters?: string
  isLinked?: boolean
}

type DelimiterPosition = { run: string; previous: string; next: string; rest: string; after: string; delimiters: string }

/** Two of these delimit a mark, unless a blank behind them lets them only close one and none is open. */
function isPair({ run, previous, next, delimiters }: DelimiterPosition): boolean {
  const isDoubled = run.length > 1 || previous === run[0] || next === run[0]
  return isDoubled && (delimiters.includes(run[0]) || /\S/.test(next))
}

/** Tags and addresses stand in angle brackets; "<3" is neither, unless an address could come out of what follows. */
function isTag({ next, rest, after }: DelimiterPosition): boolean {
  const [word] = /^<\S*/.exec(rest)!
  return /[a-z/!?]/i.test(next) || word.includes('@') || (word === rest && after !== '')
}

/** "_" and "==" mark whole words only. */
const isWithinWord = ({ previous, next }: DelimiterPosition) => WORD.test(previous) && WORD.test(next)

const MARKUP: Record<string, (place: DelimiterPosition) => boolean> = {
  _: (place) => !isWithinWord(place),
  '=': (place) => isPair(place) && !isWithinWord(place),
  '!': (place) => isPair(place) || (place.next === '[' && place.rest.length === place.run.length),
  '<': isTag,
  '&': ({ rest }) => ENTITY.test(rest),
}

/** Puts a backslash before each character that would be read as markup. */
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
    const place = { run, previous: text[index - 1] ?? before, next, rest: text.slice(index), after, delimiters }
    return !MARKUP[run[0]] || MARKUP[run[0]](place) ? run.replace(/./g, '\\$&') : run
  })
}

/** Keeps the first characters of a line from being read as a heading, a quote, a list or a notice. The smiley ":!:" stays. */
export function escapeLineStart(source: string): string {
  return source.replace(/^(\d+)([.)])/, '$1\\$2').replace(/^(?:[#\-+>]|:(?!!:))/, '\\$&')
}

/** A plain text as it is stored. Each of its lines is a paragraph. */
export const plainTextToMarkdown = (text: string) =>
  text
    .split(/\s*\n\s*/)
    .filter(Boolean)
    .map((line) => escapeLineStart(esc(line)))
    .join('\n\n')

/** An address as it stands between the brackets of a link or an image. */
export function escapeUrl(url: string): string {
  const stored = toStoredUrl(url)
  return stored
    .replace(/\\/g, '\\\\')
    .replace(/&(?:#\d+|#x[\da-f]+|[a-z][a-z\d]*);/gi, '\\$&')
    .replace(/^</, '\\<')
}
