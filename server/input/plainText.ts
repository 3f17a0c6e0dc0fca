import { plainText } from 'editor/document/parsing/plainText'

export { plainText }

/** Lists need many previews, so only the start of each text is converted. */
const MAX_SOURCE_LENGTH = 4000

export function previewOf(text: string | null | undefined, length = 140): string {
  const plain = plainText(text?.slice(0, MAX_SOURCE_LENGTH))
  return plain.length > length ? `${plain.slice(0, length).trim()}...` : plain
}

/** Escapes a name or text, to insert it into markdown as it is. */
export const escapeMarkdown = (text: string | null | undefined) => (text ?? '').replace(/[\\`*_~=![\]<>|#]/g, '\\$&')
