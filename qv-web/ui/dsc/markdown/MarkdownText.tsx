import { useMd } from 'qv-core/utilities/useMd'

/** A stored text as its writer meant it to look. */
export function MarkdownText({ text, className = '' }: { text: string; className?: string }) {
  const md = useMd()
  // biome-ignore lint/security/noDangerouslySetInnerHtml: the renderer cleans what it gives
  return <div dir="auto" className={`rich-text ${className}`.trimEnd()} dangerouslySetInnerHTML={{ __html: md.render(text) }} />
}

/** What a tag stands for, within a line of text. */
export function MarkdownTag({ tag }: { tag: string }) {
  const md = useMd()
  const line = md.render(tag).replace(/^<p>|<\/p>\s*$/g, '')
  // biome-ignore lint/security/noDangerouslySetInnerHtml: the renderer cleans what it gives
  return <span dangerouslySetInnerHTML={{ __html: line }} />
}
