import type { SearchHighlight } from 'qv-core/graphql/generated/schemaTypes'
import { spaced, wordsOf } from 'qv-core/rules/searchText'

const AROUND = 12
const CHARACTERS_AROUND = 40

/** What stands before the first word that was found, the word, and what follows; nothing when it isn't there. */
function around(text: string, wanted: string[]): [string, string, string] | undefined {
  // Languages without spaces have their words within longer ones.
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

/** The first place in each text that the search found, with some of what stands around it. */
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
