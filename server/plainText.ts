import { plainText } from 'editor/document/reading/plainText'

export { plainText }

/** Lists ask for many previews, and none needs more of a text than its beginning. */
const BEGINNING = 4000

export function previewOf(text: string | null | undefined, length = 140): string {
  const plain = plainText(text?.slice(0, BEGINNING))
  return plain.length > length ? `${plain.slice(0, length).trim()}...` : plain
}

/** A name or text of one person's own, to stand as it is within a markdown text. */
export const quoted = (text: string | null | undefined) => (text ?? '').replace(/[\\`*_~=![\]<>|#]/g, '\\$&')
