import type { MarkdownIt } from 'markdown-it'

/** In stored texts, double underscores mean underlined rather than bold. */
export function underlineRule(md: MarkdownIt) {
  md.inline.ruler2.after('emphasis', 'underline', ({ tokens }) => {
    for (const token of tokens) {
      if (token.markup !== '__' || !token.type.startsWith('strong_')) continue
      token.type = token.type.replace('strong', 'underline')
      token.tag = 'u'
    }
    return false
  })
}
