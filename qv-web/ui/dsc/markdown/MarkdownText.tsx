import { useMd } from 'qv-core/utilities/useMd'
import { linkExternalPictures } from './externalPictures'

interface MarkdownTextProps {
  text: string
  className?: string
  /** What people say to each other: of pictures it shows the town's own. */
  hideExternalPictures?: boolean
}

/** A stored text as its writer meant it to look. */
export function MarkdownText({ text, className = '', hideExternalPictures }: MarkdownTextProps) {
  const md = useMd()
  const shown = md.render(text)
  const html = hideExternalPictures ? linkExternalPictures(shown) : shown
  // biome-ignore lint/security/noDangerouslySetInnerHtml: the renderer cleans what it gives
  return <div dir="auto" className={`rich-text ${className}`.trimEnd()} dangerouslySetInnerHTML={{ __html: html }} />
}

/** What a tag stands for, within a line of text. */
export function MarkdownTag({ tag }: { tag: string }) {
  const md = useMd()
  const line = md.render(tag).replace(/^<p>|<\/p>\s*$/g, '')
  // biome-ignore lint/security/noDangerouslySetInnerHtml: the renderer cleans what it gives
  return <span dangerouslySetInnerHTML={{ __html: line }} />
}
