import { Fragment, type Mark, type Node } from 'prosemirror-model'

const expelsWhitespace = (mark: Mark) => mark.type.spec.expelEnclosingWhitespace === true
const isCode = (node: Node) => node.marks.some((mark) => mark.type.spec.code)
const isSpace = (node: Node) => (node.isText ? !isCode(node) && !node.text!.trim() : node.type.name === 'br')

/** Replaces line ends with breaks, and splits a text into leading spaces, text and trailing spaces. */
function splitText(node: Node): Node[] {
  const { schema } = node.type
  if (!node.isText) {
    // Nodes such as images can't be inline code. Mentions can't be inside a link, because they are stored as links themselves.
    const { code_inline, link } = schema.marks
    return [node.mark(node.marks.filter(({ type }) => type !== code_inline && !(type === link && node.type.name === 'mention')))]
  }
  if (isCode(node)) return [node]
  return node.text!.split(/(\r\n?|\n)/).flatMap((line) => {
    if (/^[\r\n]/.test(line)) return schema.node('br', null, undefined, node.marks)
    const start = line.length - line.trimStart().length
    const end = Math.max(start, line.trimEnd().length)
    return [line.slice(0, start), line.slice(start, end), line.slice(end)].filter(Boolean).map((text) => schema.text(text, node.marks))
  })
}

/**
 * Removes marks from spaces and breaks, unless the node before them has the same mark. This only applies to marks that may not start or end
 * with a space.
 */
function trimMarks(nodes: Node[]): Node[] {
  let before: readonly Mark[] = []
  return nodes.map((node) => {
    const marks = isSpace(node) ? node.marks.filter((mark) => !expelsWhitespace(mark) || mark.isInSet(before)) : node.marks
    before = marks
    return marks.length === node.marks.length ? node : node.mark(marks)
  })
}

/**
 * Normalizes inline content to what Markdown can store: no spaces at the ends of a line, and no bold, italic or similar text that starts or
 * ends with a space. In table cells this includes non-breaking spaces, which other lines keep as an indent.
 */
export function normalizeInline(content: Fragment, inCell = false): Fragment {
  const nodes = content.content.flatMap(splitText)
  const trimEdge = (edge: 0 | -1, blanks: RegExp) => {
    for (let node = nodes.at(edge); node?.isText && isSpace(node); node = nodes.at(edge)) {
      const rest = node.text!.replace(blanks, '')
      nodes.splice(edge, 1, ...(rest ? [node.type.schema.text(rest, node.marks)] : []))
      if (rest) return
    }
  }
  trimEdge(0, inCell ? /^\s+/ : /^[ \t]+/)
  trimEdge(-1, inCell ? /\s+$/ : /[ \t]+$/)
  return Fragment.fromArray(trimMarks(trimMarks(nodes).reverse()).reverse())
}
