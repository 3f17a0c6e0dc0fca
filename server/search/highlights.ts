import type { SearchHighlight } from 'qv-core/graphql/generated/schemaTypes'
import { spaced, wordsOf } from 'qv-core/rules/searchText'

const AROUND = 12
const CHARACTERS_AROUND = 40

/** The text around the first match: before it, the matching word, and after it. Undefined if there is no match. */
function around(text: string, wanted: string[]): [string, string, string] | undefined {
  // In languages without spaces, the word may be part of a longer run of text.
  const inside = wanted.find((word) => spaced(word) !== word && text.includes(word))
  if (inside) {
    const start = text.indexOf(inside)
    const end = start + inside.length
    return [text.slice(Math.max(start - CHARACTERS_AROUND, 0), start), inside, text.slice(end, end + CHARACTERS_AROUND)]
  }
  // Every second part is a word.
  const parts = text.split(/([\p{L}\p{N}\p{M}]+(?:['’‘][\p{L}\p{N}\p{M}]+)*)/u)
  const hit = parts.findIndex((part) => wanted.some((word) => wordsOf(part)[0]?.startsWith(word)))
  if (hit < 0) return undefined
  return [parts.slice(Math.max(hit - AROUND, 0), hit).join(''), parts[hit] as string, parts.slice(hit + 1, hit + AROUND).join('')]
}

/** The first match in each text, with some context. */
export function highlights(texts: Record<string, string | null | undefined>, words: string[]): SearchHighlight[] {
  return Object.entries(texts).flatMap(([path, text]) => {
    const found = around(text ?? '', words)
    if (!found) return []
    const [before, hit, after] = found
    const shown = [
      { type: 'text', value: before },
      { type: 'hit', value: hit },
      { type: 'text', value: after },
    ]
    return { path, score: 1, texts: shown.filter(({ value }) => value) }
  })
}
