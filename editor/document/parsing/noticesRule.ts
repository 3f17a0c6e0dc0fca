import type { MarkdownIt, StateBlock } from 'markdown-it'

/** The colons at the start of a line and the text after them, if the line can open or close a notice. */
function fenceOf(state: StateBlock, line: number) {
  if (state.sCount[line] - state.blkIndent >= 4) return null
  const text = state.src.slice(state.bMarks[line] + state.tShift[line], state.eMarks[line])
  const fence = /^(:{3,})(.*)$/.exec(text)
  return fence && { length: fence[1].length, info: fence[2].trim() }
}

/** A notice is enclosed by two lines of colons. The first one includes its style. */
function parseNotice(state: StateBlock, startLine: number, endLine: number, silent: boolean): boolean {
  const opening = fenceOf(state, startLine)
  if (!opening) return false
  if (silent) return true

  let closingLine = startLine + 1
  for (let open = 1; closingLine < endLine; closingLine++) {
    if (!state.isEmpty(closingLine) && state.sCount[closingLine] < state.blkIndent) break
    const fence = fenceOf(state, closingLine)
    if (!fence || fence.length < opening.length) continue
    // Nested notices may have the same number of colons.
    open += fence.info ? 1 : -1
    if (!open) break
  }
  const closed = closingLine < endLine && fenceOf(state, closingLine) !== null

  const { parentType, lineMax } = state
  state.parentType = 'container'
  state.lineMax = closingLine
  const token = state.push('container_notice_open', 'div', 1)
  token.info = opening.info
  token.map = [startLine, closingLine]
  state.md.block.tokenize(state, startLine + 1, closingLine)
  state.push('container_notice_close', 'div', -1)
  state.parentType = parentType
  state.lineMax = lineMax
  state.line = closingLine + (closed ? 1 : 0)
  return true
}

export function noticesRule(md: MarkdownIt) {
  md.block.ruler.before('table', 'notice', parseNotice, { alt: ['paragraph', 'reference', 'blockquote', 'list'] })
}
