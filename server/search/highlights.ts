import type { SearchHighlight } from 'qv-core/graphql/generated/schemaTypes'
import { separateCharacters, wordsOf } from 'qv-core/rules/searchText'

/** How much text is shown on each side of a match, in words and the gaps between them. */
const CONTEXT_PARTS = 12
const CONTEXT_CHARACTERS = 40

/** The text around the first match: before it, the matching word, and after it. Undefined if there is no match. */
function firstMatch(text: string, searchWords: string[]): [string, string, string] | undefined {
  // In languages without spaces, the word may be part of a longer run of text.
  const contained = searchWords.find((word) => separateCharacters(word) !== word && text.includes(word))
  if (contained) {
    const start = text.indexOf(contained)
    const end = start + contained.length
    return [text.slice(Math.max(start - CONTEXT_CHARACTERS, 0), start), contained, text.slice(end, end + CONTEXT_CHARACTERS)]
  }
  // Every second part is a word.
  const parts = text.split(/([\p{L}\p{N}\p{M}]+(?:['’‘][\p{L}\p{N}\p{M}]+)*)/u)
  const hit = parts.findIndex((part) => searchWords.some((word) => wordsOf(part)[0]?.startsWith(word)))
  if (hit < 0) return undefined
  return [
    parts.slice(Math.max(hit - CONTEXT_PARTS, 0), hit).join(''),
    parts[hit] as string,
    parts.slice(hit + 1, hit + CONTEXT_PARTS).join(''),
  ]
}

/** The first match in each text, with some context. */
export function highlights(texts: Record<string, string | null | undefined>, words: string[]): SearchHighlight[] {
  return Object.entries(texts).flatMap(([path, text]) => {
    const match = firstMatch(text ?? '', words)
    if (!match) return []
    const [before, hit, after] = match
    const segments = [
      { type: 'text', value: before },
      { type: 'hit', value: hit },
      { type: 'text', value: after },
    ]
    return { path, score: 1, texts: segments.filter(({ value }) => value) }
  })
}
