import type { MarkdownIt, StateInline } from 'markdown-it'

const TAG_START = '[qv:'

/** The tag ends at the first bracket in the same line: "[qv:code:name:picture]". */
function parseGroupCode(state: StateInline, silent: boolean): boolean {
  if (!state.src.startsWith(TAG_START, state.pos)) return false
  const [line] = state.src.slice(state.pos, state.posMax).split('\n', 1)
  const end = line.indexOf(']') + 1
  if (!end) return false
  if (!silent) {
    const [groupCode, name, groupThumb] = line.slice(TAG_START.length, end - 1).split(':')
    const groupName = name || groupCode
    const token = state.push('qvGroupCode', 'a', 0)
    token.content = `Join Group ${groupName}`
    token.meta = { groupCode, groupName, groupThumb }
  }
  state.pos += end
  return true
}

/** Parses the tag of a group, which is shown as an invitation to join it. */
export function groupCodeRule(md: MarkdownIt) {
  md.inline.ruler.before('tags', 'qvGroupCode', parseGroupCode)
}
