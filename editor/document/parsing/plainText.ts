import MarkdownIt, { type Token } from 'markdown-it'
import { groupCodeRule } from './groupCodeRule'
import { dialect } from './markdownRules'

const markdown = new MarkdownIt({ html: true }).use(dialect).use(groupCodeRule)

/** Enough for every preview; parsing a whole book would be slow. */
const MAX_LENGTH = 20_000

function textOf({ type, info, markup, content, children }: Token): string {
  // The number may be part of a date, as in "12. May".
  if (type === 'list_item_open') return info && info + markup
  if (children) return children.map(textOf).join('')
  if (type === 'softbreak' || type === 'br') return ' '
  if (type === 'html_inline') return /^<br/i.test(content) ? ' ' : ''
  return type === 'html_block' ? content.replace(/<!--.*?(?:-->|$)|<[^<>]*>/gs, ' ') : content
}

/** The text without its Markdown, on one line. */
export function plainText(text: string | null | undefined): string {
  if (!text) return ''
  const blocks = markdown.parse(text.slice(0, MAX_LENGTH), {}).map(textOf)
  return blocks.filter(Boolean).join(' ').replace(/\s+/g, ' ').trim()
}
