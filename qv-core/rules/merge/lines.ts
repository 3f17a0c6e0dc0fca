const FENCE = /^[\s>*+-]*(`{3,}(?=[^`]*$)|~{3,})/
const ROW = /^[\s>]*\|/

/** Whether a line is a code block or a table. `linesOf` keeps those in one piece, because a part of one would be invalid. */
export const isBlock = (line: string) => line.includes('\n')

export function linesOf(text: string): string[] {
  if (!/[|`~]/.test(text)) return text.split('\n')
  const lines: string[] = []
  let fence = ''
  let isRow = false
  for (const line of text.split('\n')) {
    const wasRow = isRow
    isRow = ROW.test(line)
    if (fence || (isRow && wasRow)) lines.push(`${lines.pop()}\n${line}`)
    else lines.push(line)
    const mark = FENCE.exec(line)?.[1]
    if (mark?.startsWith(fence)) fence = fence ? '' : mark
  }
  return lines
}

/** The index of each text that occurs exactly once, and -1 for texts that occur more often. */
export function findUnique(texts: readonly string[]): Map<string, number> {
  const places = new Map<string, number>()
  for (const [place, text] of texts.entries()) if (text.trim()) places.set(text, places.has(text) ? -1 : place)
  return places
}

/**
 * Joins lines that are unchanged in all versions into one, so that they needn't be compared any further. Lines that occur only once anchor
 * the search; the other lines of their paragraphs are matched by their offset.
 */
export function joinUnchanged(read: readonly (readonly string[])[]) {
  const former = read[0]!
  const versions: (string | undefined)[][] = read.map((lines) => [...lines])
  const single = read.map(findUnique)
  const shared = new Set<string>()
  for (let at = 0; at < former.length; at++) {
    const places = single.map((each) => each.get(former[at]!) ?? -1)
    if (places.includes(-1)) continue
    const shifts = places.map((place) => place - at)
    const isShared = (line: number) =>
      former[line] !== undefined && versions.every((lines, version) => lines[line + shifts[version]!] === former[line])
    let [start, end] = [at, at + 1]
    while (former[start - 1]?.trim() && isShared(start - 1)) start--
    for (let line = end, isOther = false; isShared(line); line++) {
      isOther = !former[line]!.trim() || (isOther && single[0]!.get(former[line]!) === -1)
      if (!isOther) end = line + 1
    }
    const joined = former.slice(start, end).join('\n')
    for (const [version, shift] of shifts.entries()) versions[version]!.fill(undefined, start + shift, end + shift)[start + shift] = joined
    shared.add(joined)
    at = end - 1
  }
  return { shared, versions: versions.map((lines) => lines.filter((line) => line !== undefined)) }
}
