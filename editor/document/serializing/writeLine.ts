import type { Mark, Node } from 'prosemirror-model'
import { SEPARATOR } from '../parsing/verbatimRule'
import { esc } from './esc'
import type { MarkdownSerializerState, MarkWriter } from './MarkdownSerializer'

type Piece =
  | { text: string; isLinked: boolean }
  /** For an opening delimiter, `reach` is the number of nodes up to the closing one. */
  | { source: string; direction?: 'open' | 'close'; reach?: number }

const isWordBoundary = (character = '') => /^$|[\s\p{P}$+<=>^`|~]/u.test(character)
const isWord = (character = '') => /[\p{L}\p{N}\p{M}]/u.test(character)

/**
 * Whether Markdown ignores a delimiter because it is next to a word. That always applies to "__" and "==", and to all others only if the
 * marked text has punctuation on this side.
 */
const isIgnoredDelimiter = (delimiter: string, outside?: string, inside?: string) =>
  !isWordBoundary(outside) && (/^[_=]/.test(delimiter) || !isWord(inside))

/** The number of consecutive nodes with this mark, starting at `index`. */
function reach(mark: Mark, line: Node, index: number): number {
  let end = index
  while (end < line.childCount && mark.isInSet(line.child(end).marks)) end++
  return end - index
}

/** Joins the asterisks of bold and italic if both cover the same text. Written separately, they would be parsed in the wrong order. */
function addDelimiter(pieces: Piece[], delimiter: { source: string; direction: 'open' | 'close'; reach?: number }) {
  const last = pieces.at(-1)
  const isShared = last && 'source' in last && last.direction === delimiter.direction && last.reach === delimiter.reach
  if (isShared && last.source[0] === delimiter.source[0]) last.source += delimiter.source
  else pieces.push(delimiter)
}

/** Splits a line into texts and delimiters. Longer marks enclose shorter ones. */
function splitLine(line: Node, state: MarkdownSerializerState, writers: Record<string, MarkWriter>): Piece[] {
  const pieces: Piece[] = []
  let open: Mark[] = []
  for (let index = 0; index <= line.childCount; index++) {
    const node = line.maybeChild(index)
    const verbatim = node?.isText ? node.marks.find((mark) => writers[mark.type.name].isVerbatim?.(mark, line, index)) : undefined
    const marks = (node?.marks ?? []).filter((mark) => mark !== verbatim)
    const toClose = open.findIndex((mark) => !mark.isInSet(marks))
    const kept = toClose < 0 ? open : open.slice(0, toClose)
    const opening = marks.filter((mark) => !mark.isInSet(kept)).sort((a, b) => reach(b, line, index) - reach(a, line, index))
    const add = (mark: Mark, side: 'open' | 'close') => {
      const writer = writers[mark.type.name]
      const source = typeof writer[side] === 'string' ? writer[side] : writer[side](mark)
      if (!mark.type.spec.expelEnclosingWhitespace) pieces.push({ source })
      else addDelimiter(pieces, { source, direction: side, reach: side === 'open' ? reach(mark, line, index) : undefined })
    }
    for (const mark of open.slice(kept.length).reverse()) add(mark, 'close')
    for (const mark of opening) add(mark, 'open')
    open = [...kept, ...opening]
    if (verbatim) pieces.push({ source: writers[verbatim.type.name].writeVerbatim!(node!.text!) })
    else if (node?.isText) pieces.push({ text: node.text!, isLinked: node.marks.some((mark) => mark.type.name === 'link') })
    else if (node) pieces.push({ source: state.capture(() => state.render(node, line, index)) })
  }
  return pieces
}

/** The Markdown of a line. The caller escapes what depends on the line's position, such as the start of a line or a table cell. */
export function writeLine(line: Node, state: MarkdownSerializerState, writers: Record<string, MarkWriter>): string {
  const pieces = splitLine(line, state, writers)
  const delimiters = pieces.map((piece) => ('source' in piece && piece.direction ? piece.source[0] : '')).join('')
  const markup = (index: number) => {
    const piece = pieces[index]
    return piece && 'source' in piece ? piece.source : ''
  }
  const sources = pieces.map((piece, index) =>
    'source' in piece
      ? piece.source
      : esc(piece.text, { before: markup(index - 1).at(-1), after: markup(index + 1)[0], delimiters, isLinked: piece.isLinked }),
  )
  return sources
    .map((source, index) => {
      const piece = pieces[index]
      if (!('source' in piece)) return source
      const before = sources[index - 1]?.at(-1)
      const after = sources[index + 1]?.[0]
      const collides = markup(index - 1).at(-1) === source[0]
      const [outside, inside] = piece.direction === 'open' ? [before, after] : [after, before]
      const outer = piece.direction && isIgnoredDelimiter(source, outside, inside) ? SEPARATOR : ''
      const inner = piece.direction && /\s/.test(inside!) ? SEPARATOR : ''
      const [start, end] = piece.direction === 'open' ? [outer, inner] : [inner, outer]
      return (start || (collides ? SEPARATOR : '')) + source + end
    })
    .join('')
}
