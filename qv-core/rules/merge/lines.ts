const CODE_FENCE = /^[\s>*+-]*(`{3,}(?=[^`]*$)|~{3,})/
const TABLE_ROW = /^[\s>]*\|/

/** Whether a line from `splitLines` is a code block or a table. */
export const isBlock = (line: string) => line.includes('\n')

/** Splits a text into lines. Code blocks and tables stay in one piece, because a part of one would be invalid. */
export function splitLines(text: string): string[] {
  if (!/[|`~]/.test(text)) return text.split('\n')
  const lines: string[] = []
  let openFence = ''
  let isRow = false
  for (const line of text.split('\n')) {
    const wasRow = isRow
    isRow = TABLE_ROW.test(line)
    if (openFence || (isRow && wasRow)) lines.push(`${lines.pop()}\n${line}`)
    else lines.push(line)
    const fence = CODE_FENCE.exec(line)?.[1]
    if (fence?.startsWith(openFence)) openFence = openFence ? '' : fence
  }
  return lines
}

/** The index of each text that occurs exactly once, and -1 for texts that occur more often. */
export function findUnique(texts: readonly string[]): Map<string, number> {
  const indexes = new Map<string, number>()
  for (const [index, text] of texts.entries()) if (text.trim()) indexes.set(text, indexes.has(text) ? -1 : index)
  return indexes
}

/**
 * Joins lines that are the same in all versions into one, so that they needn't be compared any further. The first version is the common
 * ancestor. Lines that occur only once anchor the search; the other lines of their paragraphs are matched by their offset.
 */
export function joinUnchanged(versions: readonly (readonly string[])[]) {
  const original = versions[0]!
  const results: (string | undefined)[][] = versions.map((lines) => [...lines])
  const unique = versions.map(findUnique)
  const unchanged = new Set<string>()
  for (let anchor = 0; anchor < original.length; anchor++) {
    const indexes = unique.map((each) => each.get(original[anchor]!) ?? -1)
    if (indexes.includes(-1)) continue
    const offsets = indexes.map((index) => index - anchor)
    const isUnchanged = (index: number) =>
      original[index] !== undefined && results.every((lines, version) => lines[index + offsets[version]!] === original[index])
    let [start, end] = [anchor, anchor + 1]
    while (original[start - 1]?.trim() && isUnchanged(start - 1)) start--
    // After a blank line, only a line that occurs once continues the match: a repeated one may belong somewhere else.
    for (let index = end, isAmbiguous = false; isUnchanged(index); index++) {
      isAmbiguous = !original[index]!.trim() || (isAmbiguous && unique[0]!.get(original[index]!) === -1)
      if (!isAmbiguous) end = index + 1
    }
    const joined = original.slice(start, end).join('\n')
    for (const [version, offset] of offsets.entries())
      results[version]!.fill(undefined, start + offset, end + offset)[start + offset] = joined
    unchanged.add(joined)
    anchor = end - 1
  }
  return { unchanged, versions: results.map((lines) => lines.filter((line) => line !== undefined)) }
}
