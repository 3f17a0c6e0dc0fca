import { plainText } from 'editor/document/reading/plainText'

export { plainText }

export function previewOf(text: string | null | undefined, length = 140): string {
  const plain = plainText(text)
  return plain.length > length ? `${plain.slice(0, length).trim()}...` : plain
}

/** A name or text of one person's own, to stand as it is within a markdown text. */
export const quoted = (text: string | null | undefined) => (text ?? '').replace(/[\\`*_~=![\]<>|#]/g, '\\$&')
