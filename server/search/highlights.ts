import type { SearchHighlight } from 'qv-core/graphql/generated/schemaTypes'
import { folded } from '../records'

const AROUND = 12

/** The first place in each text that the search found, with some of what stands around it. */
export function highlights(texts: Record<string, string | null | undefined>, words: string[]): SearchHighlight[] {
  const wanted = words.map((word) => folded(word) ?? '')
  const isHit = (part: string) => wanted.some((word) => folded(part)?.startsWith(word))
  return Object.entries(texts).flatMap(([path, text]) => {
    // Every second part is a word.
    const parts = (text ?? '').split(/([\p{L}\p{N}\p{M}]+)/u)
    const hit = parts.findIndex(isHit)
    if (hit < 0) return []
    const shown = [
      { type: 'text', value: parts.slice(Math.max(hit - AROUND, 0), hit).join('') },
      { type: 'hit', value: parts[hit] },
      { type: 'text', value: parts.slice(hit + 1, hit + AROUND).join('') },
    ]
    return { path, score: 1, texts: shown.filter(({ value }) => value) }
  })
}
