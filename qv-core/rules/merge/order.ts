/** Inserts the entries that only `others` has into `entries`, each before its successor there. */
export function mergeOrder<Entry>(entries: readonly Entry[], others: Iterable<Entry>): Entry[] {
  const groups = new Map(entries.map((entry) => [entry, [entry]]))
  let pending: Entry[] = []
  for (const entry of others) {
    pending.push(entry)
    if (!groups.has(entry)) continue
    groups.set(entry, pending)
    pending = []
  }
  return entries.flatMap((entry) => groups.get(entry)!).concat(pending)
}

/** The longest sequence of entries that are still in their original order. All others were moved. */
export function findUnmoved<Entry>(original: Iterable<Entry>, current: Iterable<Entry>): Set<Entry> {
  const indexes = new Map([...original].map((entry, index) => [entry, index]))
  // The best sequence of each length so far, by its last entry. Each links to the rest of its sequence.
  const sequences: { index: number; entry: Entry; rest?: (typeof sequences)[number] }[] = []
  for (const entry of current) {
    const index = indexes.get(entry)
    if (index === undefined) continue
    // Binary search for the first sequence that ends at or after this index.
    let [start, end] = [0, sequences.length]
    while (start < end) {
      const middle = (start + end) >> 1
      if (sequences[middle]!.index < index) start = middle + 1
      else end = middle
    }
    sequences[start] = { index, entry, rest: sequences[start - 1] }
  }
  const unmoved = new Set<Entry>()
  for (let sequence = sequences.at(-1); sequence; sequence = sequence.rest) unmoved.add(sequence.entry)
  return unmoved
}
