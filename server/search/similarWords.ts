/**
 * The number of characters that have to be changed, added or removed to turn what was typed into a known word. The user may still be
 * typing, so characters that are missing at the end count very little.
 */
function editDistance(typed: string, known: string): number {
  let row = Array.from({ length: known.length + 1 }, (_, index) => index)
  for (const [above, letter] of [...typed].entries()) {
    const next = [above + 1]
    for (let index = 1; index <= known.length; index++)
      next.push(Math.min(next[index - 1]! + 1, row[index]! + 1, row[index - 1]! + (known[index - 1] === letter ? 0 : 1)))
    row = next
  }
  return Math.min(...row.map((changes, length) => changes + (known.length - length) / 100))
}

const MAX_RESULTS = 6
/** Shorter words aren't corrected: too many of them are similar to each other. */
const MIN_LENGTH = 4

/** The known words that the user may have meant, the most similar first. */
export function similarWords(typed: string, known: readonly string[]): string[] {
  if (typed.length < MIN_LENGTH) return []
  const maxChanges = typed.length < 8 ? 1.5 : 2.5
  return known
    .map((word) => ({ word, changes: editDistance(typed, word) }))
    .filter(({ changes }) => changes < maxChanges)
    .sort((one, other) => one.changes - other.changes)
    .slice(0, MAX_RESULTS)
    .map(({ word }) => word)
}
