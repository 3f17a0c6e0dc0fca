import { Fragment, type Node, type Schema } from 'prosemirror-model'
import { normalizeInline } from './normalizeInline'

/** Converts plain text to paragraphs: blank lines separate them, and other line ends become breaks. */
export function plainParagraphs(schema: Schema, text: string): Node[] {
  const lines = text.replace(/\r\n?/g, '\n').replace(/\n+$/, '')
  return lines.split(/\n[ \t]*\n+/).map((paragraph) => {
    const content = paragraph ? normalizeInline(Fragment.from(schema.text(paragraph))) : Fragment.empty
    return schema.node('paragraph', null, content)
  })
}
