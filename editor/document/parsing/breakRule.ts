import type { MarkdownIt, StateBlock, StateCore, StateInline } from 'markdown-it'

const isBlank = (character: string | undefined) => character === undefined || /\s/.test(character)

/** A line break is stored as "\n" (a backslash and an "n") between spaces. Anywhere else these characters are text, as in C:\new\notes. */
function parseBreak(state: StateInline, silent: boolean): boolean {
  const { src, pos, posMax } = state
  if (src[pos] !== '\\' || src[pos + 1] !== 'n') return false
  if (!isBlank(src[pos - 1]) || (pos + 2 < posMax && !isBlank(src[pos + 2]))) return false
  if (!silent) {
    if (state.pending.endsWith(' ')) state.pending = state.pending.slice(0, -1)
    state.push('br', 'br', 0)
  }
  state.pos = pos + 2
  if (state.pos < posMax && src[state.pos] === ' ') state.pos++
  return true
}

function blankParagraph(state: StateBlock | StateCore, level: number) {
  const open = new state.Token('paragraph_open', 'p', 1)
  const line = new state.Token('inline', '', 0)
  const close = new state.Token('paragraph_close', 'p', -1)
  line.children = []
  for (const token of [open, line, close]) token.block = true
  open.level = close.level = level
  line.level = level + 1
  return [open, line, close]
}

/** A line with nothing but a backslash is an empty paragraph. */
function parseBackslashLine(state: StateBlock, startLine: number, _endLine: number, silent: boolean): boolean {
  const start = state.bMarks[startLine] + state.tShift[startLine]
  if (state.src[start] !== '\\' || state.src.slice(start, state.eMarks[startLine]).trim() !== '\\') return false
  if (state.sCount[startLine] - state.blkIndent >= 4) return false
  if (silent) return true
  const tokens = blankParagraph(state, state.level)
  tokens[0].map = [startLine, startLine + 1]
  state.tokens.push(...tokens)
  state.line = startLine + 1
  return true
}

// These blocks are written with an additional blank line before them.
const SPACED = new Set(['hr', 'container_notice_open'])
const LISTS = new Set(['bullet_list_open', 'ordered_list_open', 'checkbox_list_open'])

/** One blank line separates two blocks; every further one is an empty paragraph. */
function parseBlankLines(state: StateCore) {
  const lines = state.src.split('\n')
  const blanksAbove = (line: number) => {
    let count = 0
    while (line - count > 0 && !/[^ \t]/.test(lines[line - count - 1])) count++
    return count
  }
  const tokens: typeof state.tokens = []
  let previous = ''
  for (const token of state.tokens) {
    if (token.level === 0 && token.nesting >= 0) {
      const separatorLines = (previous ? 1 : 0) + (SPACED.has(token.type) || (LISTS.has(token.type) && previous === token.type) ? 1 : 0)
      const blanks = token.map ? blanksAbove(token.map[0]) : 0
      for (let extra = blanks - separatorLines; extra > 0; extra--) tokens.push(...blankParagraph(state, 0))
      previous = token.type
    }
    tokens.push(token)
  }
  // The end of the last line and one blank line after it have no meaning.
  if (previous) for (let extra = blanksAbove(lines.length) - 2; extra > 0; extra--) tokens.push(...blankParagraph(state, 0))
  state.tokens = tokens
}

export function breakRule(md: MarkdownIt) {
  md.inline.ruler.before('escape', 'breaks', parseBreak)
  md.inline.ruler2.push('breaks', ({ tokens }) => {
    for (const token of tokens) if (token.type === 'hardbreak') token.type = 'br'
    return false
  })
  md.block.ruler.before('paragraph', 'backslash_lines', parseBackslashLine, { alt: ['paragraph', 'reference', 'blockquote', 'list'] })
  md.core.ruler.after('block', 'blank_lines', parseBlankLines)
}
