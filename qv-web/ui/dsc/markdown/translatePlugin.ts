import type { MarkdownIt, StateInline } from 'markdown-it'

const TAG = /\[tr:([A-Za-z._\-:([]+)\]/y

function readTag(state: StateInline, silent: boolean): boolean {
  if (state.src[state.pos] !== '[') return false
  TAG.lastIndex = state.pos
  const tag = TAG.exec(state.src)
  if (!tag || TAG.lastIndex > state.posMax) return false
  if (!silent) state.push('translateMarkdown', '', 0).content = tag[1]
  state.pos = TAG.lastIndex
  return true
}

/** Replaces "[tr:key]" by the translation of this key. */
export const translateMarkdownPlugin = (md: MarkdownIt, t?: (key: string) => string) => {
  const { escapeHtml } = md.utils
  md.inline.ruler.before('tags', 'translateMarkdown', readTag)
  md.renderer.rules.translateMarkdown = (tokens, index) => {
    const key = tokens[index].content
    return t ? escapeHtml(t(`common:${key}`)) : `<em>${escapeHtml(key)}</em>`
  }
}
