import { useMd } from 'qv-core/utilities/useMd'

/** A stored text as its writer meant it to look. */
export function MarkdownText({ text, className = '' }: { text: string; className?: string }) {
  const md = useMd()
  // biome-ignore lint/security/noDangerouslySetInnerHtml: the renderer cleans what it gives
  return <div dir="auto" className={`rich-text ${className}`.trimEnd()} dangerouslySetInnerHTML={{ __html: md.render(text) }} />
}
