import type { MarkdownIt, StateCore, Token } from 'markdown-it'

const MAY_CONTAIN_URL = /www|@|:\/\//

/** Splits a text at the URLs in it. A bare name such as "readme.md" doesn't count as a URL. */
function linkText(state: StateCore, { content, level }: Token): Token[] {
  const { md, Token } = state
  const text = (part: string) => Object.assign(new Token('text', '', 0), { content: part, level })
  const tokens: Token[] = []
  let end = 0
  for (const { index, lastIndex, url, schema, text: urlText } of md.linkify.match(content) ?? []) {
    if ((!schema && !/^www\./i.test(urlText)) || !md.validateLink(url)) continue
    if (index > end) tokens.push(text(content.slice(end, index)))
    const open = Object.assign(new Token('link_open', 'a', 1), { level })
    open.attrs = [['href', url]]
    tokens.push(open, text(urlText), Object.assign(new Token('link_close', 'a', -1), { level }))
    end = lastIndex
  }
  return end ? [...tokens, ...(end < content.length ? [text(content.slice(end))] : [])] : []
}

/** Turns URLs and email addresses in plain text into links, except inside links. */
export function linkifyPlugin(md: MarkdownIt) {
  md.linkify.set({ fuzzyLink: true, fuzzyEmail: true })
  // Runs after escaped characters have been joined with their text; otherwise a URL would end at the first of them.
  md.core.ruler.after('text_join', 'linkify', (state) => {
    for (const block of state.tokens) {
      let links = 0
      block.children = (block.children ?? []).flatMap((token) => {
        if (token.type === 'link_open' || /^<a[\s>]/i.test(token.content)) links++
        else if (token.type === 'link_close' || /^<\/a\s*>/i.test(token.content)) links = Math.max(0, links - 1)
        else if (token.type === 'text' && !links && MAY_CONTAIN_URL.test(token.content)) {
          const parts = linkText(state, token)
          if (parts.length) return parts
        }
        return token
      })
    }
  })
}
