import MarkdownIt from 'markdown-it'

const markdown = new MarkdownIt()
type Token = ReturnType<typeof markdown.parse>[number]

const textOf = (tokens: Token[]): string =>
  tokens
    .map((token) => {
      if (token.children) return textOf(token.children)
      return token.type === 'softbreak' || token.type === 'hardbreak' ? ' ' : token.content
    })
    .join('')

/** What a markdown text says, without its signs, on one line. */
export function plainText(text: string | null | undefined): string {
  if (!text) return ''
  return markdown
    .parse(text.slice(0, 20_000), {})
    .map((token) => textOf([token]))
    .filter(Boolean)
    .join(' ')
    .replace(/(==|!!)(\S.*?)\1/g, '$2')
    .replace(/(^|\s):::\w*|(^|\s)\[[ x]\](?=\s)|(^|\s)\\(?=\s|$)/g, ' ')
    .replace(/\s+/g, ' ')
    .trim()
}

export function previewOf(text: string | null | undefined, length = 140): string {
  const plain = plainText(text)
  return plain.length > length ? `${plain.slice(0, length).trim()}...` : plain
}

/** A name or text of one person's own, to stand as it is within a markdown text. */
export const quoted = (text: string | null | undefined) => (text ?? '').replace(/[\\`*_~=![\]<>|#]/g, '\\$&')
