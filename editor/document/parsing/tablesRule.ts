import type { MarkdownIt, StateCore, Token } from 'markdown-it'

const SECTION = /^(?:thead|tbody)_/

/** Adapts tables to the editor's schema, which has no <thead> and <tbody>, and whose cells contain paragraphs. */
function parseTables(state: StateCore) {
  const paragraph = (type: string, nesting: 1 | -1) => new state.Token(type, 'p', nesting)
  state.tokens = state.tokens.flatMap((token): Token[] => {
    if (SECTION.test(token.type)) return []
    if (token.type === 'th_open' || token.type === 'td_open') {
      token.info = String(token.attrGet('style') ?? '').replace('text-align:', '')
      return [token, paragraph('paragraph_open', 1)]
    }
    if (token.type === 'th_close' || token.type === 'td_close') return [paragraph('paragraph_close', -1), token]
    return [token]
  })
}

export function tablesRule(md: MarkdownIt) {
  md.core.ruler.after('inline', 'tables-cells', parseTables)
}
