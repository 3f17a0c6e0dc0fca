import type { MarkdownIt, StateCore, Token } from 'markdown-it'
import type { EmbedDescriptor } from '../../editorTypes'
import { toStoredUrl } from './url'

// Table cells can't contain embeds, and list items must start with text.
const NO_EMBED_IN = /^(?:td|th|list_item|checkbox_item)_open$/

/** The URL of a paragraph that consists only of a link showing its own URL. */
function standaloneUrl(tokens: Token[], paragraph: number): string | null {
  const children = tokens[paragraph + 1]?.children
  if (tokens[paragraph].type !== 'paragraph_open' || children?.length !== 3) return null
  if (NO_EMBED_IN.test(tokens[paragraph - 1]?.type ?? '')) return null
  const [link, text] = children
  return link.type === 'link_open' && text.type === 'text' && toStoredUrl(text.content) === link.attrGet('href') ? text.content : null
}

/** Finds the first embed type that supports this URL. */
export function findEmbed(embeds: readonly EmbedDescriptor[], href: string) {
  for (const { matcher, component } of embeds) {
    const matches = matcher(href)
    if (matches) return { href, component, matches }
  }
  return null
}

export function embedsRule(embeds: readonly EmbedDescriptor[]) {
  return (md: MarkdownIt) => {
    if (!embeds.length) return
    md.core.ruler.after('text_join', 'embeds', (state: StateCore) => {
      const tokens: Token[] = []
      for (let index = 0; index < state.tokens.length; index++) {
        const href = standaloneUrl(state.tokens, index)
        const embed = href && findEmbed(embeds, href)
        if (embed) {
          const token = new state.Token('embed', 'iframe', 0)
          token.meta = embed
          tokens.push(token)
          index += 2
        } else tokens.push(state.tokens[index])
      }
      state.tokens = tokens
    })
  }
}
