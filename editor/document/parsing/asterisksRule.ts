import type { MarkdownIt } from 'markdown-it'

// Two asterisks before a letter aren't included, because they can make a part of a word bold.
const WITHIN_WORD = /(?<=\w)(?:\*(?=\w)|\*+(?=\d))/y

/** In pasted text, asterisks within words are text, as in "20*30*40", "2**10" and passwords. */
export function asterisksRule(md: MarkdownIt) {
  md.inline.ruler.before('emphasis', 'asterisks', (state, silent) => {
    WITHIN_WORD.lastIndex = state.pos
    const [asterisks] = WITHIN_WORD.exec(state.src) ?? []
    if (!state.env.isPasted || !asterisks) return false
    if (!silent) state.pending += asterisks
    state.pos += asterisks.length
    return true
  })
}
