import type { MarkdownIt, StateCore, Token } from 'markdown-it'

/** HTML tags in older texts, and the marks with the same meaning. */
const MARK_TAGS: Record<string, string> = {
  b: 'strong',
  strong: 'strong',
  i: 'em',
  em: 'em',
  u: 'underline',
  ins: 'underline',
  s: 's',
  del: 's',
  strike: 's',
  mark: 'mark',
  code: 'code_inline',
  a: 'link',
}
const BLOCK_TAGS = /^(?:p|div|li|tr|h[1-6]|blockquote)$/
const IGNORED_TAGS = /^(?:span|font|small|big|sub|sup|ul|ol|table|thead|tbody|td|th)$/

function parseTag({ Token, md }: StateCore, source: string): Token[] | null {
  const [, end, tag] = /^<(\/?)([a-z][a-z\d]*)/i.exec(source.toLowerCase()) ?? []
  const attribute = (name: string) => {
    const [, quoted, bare] = new RegExp(`\\s${name}\\s*=\\s*(?:["']([^"']*)["']|([^\\s>]+))`, 'i').exec(source) ?? []
    return md.normalizeLink(md.utils.unescapeAll(quoted ?? bare ?? ''))
  }
  const make = (type: string, nesting: 1 | 0 | -1, attrs: [string, string][] = []) => [
    Object.assign(new Token(type, tag, nesting), { attrs }),
  ]
  // Keeps the texts of neighbouring table cells apart.
  if (end && /^t[dh]$/.test(tag)) return [Object.assign(new Token('text', '', 0), { content: ' ' })]
  if (source.startsWith('<!--') || IGNORED_TAGS.test(tag)) return []
  if (tag === 'br' || (end && BLOCK_TAGS.test(tag))) return make('br', 0)
  if (BLOCK_TAGS.test(tag)) return []
  if (tag === 'img') {
    const src = attribute('src')
    return src && md.validateLink(src) ? [Object.assign(make('image', 0, [['src', src]])[0], { children: [] })] : []
  }
  if (!MARK_TAGS[tag]) return null
  if (end) return make(`${MARK_TAGS[tag]}_close`, -1)
  const href = attribute('href')
  if (tag === 'a' && (!href || !md.validateLink(href))) return []
  return make(`${MARK_TAGS[tag]}_open`, 1, tag === 'a' ? [['href', href]] : [])
}

/** Converts formatting tags to marks, and ends of blocks to breaks. Tags such as `<span>` are dropped; unknown ones are shown as text. */
function parseMarkup(state: StateCore) {
  for (const line of state.tokens) {
    if (!line.children?.some(({ type }) => type === 'html_inline')) continue
    const tokens = line.children.flatMap((token) => {
      if (token.type !== 'html_inline') return token
      return parseTag(state, token.content) ?? Object.assign(token, { type: 'text' })
    })
    // In older texts, a <br> is followed by a line end, which has no meaning of its own.
    line.children = tokens.filter(({ type }, index) => type !== 'softbreak' || tokens[index - 1]?.type !== 'br')
    while (line.children.at(-1)?.type === 'br') line.children.pop()
  }
}

export function markupRule(md: MarkdownIt) {
  md.set({ html: true }).disable('html_block')
  md.core.ruler.after('inline', 'markup', parseMarkup)
}
