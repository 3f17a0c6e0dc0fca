import type { MarkdownIt, StateInline } from 'markdown-it'

// Separates two adjacent marks, or a mark and a word, whose delimiters would otherwise be misread.
export const SEPARATOR = '<!---->'

// Tags that pages replace: with a card for joining a group, or a translated text.
export const TAG = /\[(?:qv|tr):[^[\]\n]*\]/

/** All tags that pages replace, including the smiley. */
export const PAGE_TAG = new RegExp(`${TAG.source}|:!:`, 'g')

function parseSeparator(state: StateInline): boolean {
  if (!state.src.startsWith(SEPARATOR, state.pos)) return false
  state.pos += SEPARATOR.length
  return true
}

function parseTag(state: StateInline, silent: boolean): boolean {
  if (state.src[state.pos] !== '[') return false
  const tag = new RegExp(TAG, 'y')
  tag.lastIndex = state.pos
  const found = tag.exec(state.src)?.[0]
  if (!found || state.pos + found.length > state.posMax) return false
  if (!silent) state.pending += found
  state.pos += found.length
  return true
}

export function verbatimRule(md: MarkdownIt) {
  md.inline.ruler.before('autolink', 'separator', parseSeparator)
  md.inline.ruler.after('link', 'tags', parseTag)
}
