import { useMd } from 'qv-core/utilities/useMd'
import { linkExternalPictures } from './externalPictures'

interface MarkdownTextProps {
  text: string
  /** For messages and comments: shows pictures from other sites as links. */
  hideExternalPictures?: boolean
}

/** A stored text with its formatting. */
export function MarkdownText({ text, hideExternalPictures }: MarkdownTextProps) {
  const md = useMd()
  const shown = md.render(text)
  const html = hideExternalPictures ? linkExternalPictures(shown) : shown
  // biome-ignore lint/security/noDangerouslySetInnerHtml: the renderer sanitizes its output
  return <div dir="auto" className="rich-text" dangerouslySetInnerHTML={{ __html: html }} />
}

/** A rendered tag, for use within a line of text. */
export function MarkdownTag({ tag }: { tag: string }) {
  const md = useMd()
  const line = md.render(tag).replace(/^<p>|<\/p>\s*$/g, '')
  // biome-ignore lint/security/noDangerouslySetInnerHtml: the renderer sanitizes its output
  return <span dangerouslySetInnerHTML={{ __html: line }} />
}
