import { plainText } from 'editor/document/parsing/plainText'

export { plainText }

/** Lists ask for many previews, and none needs more of a text than its beginning. */
const MAX_READ = 4000

export function previewOf(text: string | null | undefined, length = 140): string {
  const plain = plainText(text?.slice(0, MAX_READ))
  return plain.length > length ? `${plain.slice(0, length).trim()}...` : plain
}

/** A name or text of one person's own, to stand as it is within a markdown text. */
export const escapeMarkdown = (text: string | null | undefined) => (text ?? '').replace(/[\\`*_~=![\]<>|#]/g, '\\$&')
