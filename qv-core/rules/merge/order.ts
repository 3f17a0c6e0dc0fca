/**
 * Inserts the entries that only `others` has into `entries`: each before its successor there, or after its predecessor if `followsPrevious`
 * says so.
 */
export function mergeOrder<Entry>(
  entries: readonly Entry[],
  others: Iterable<Entry>,
  followsPrevious: (entry: Entry) => boolean = () => false,
): Entry[] {
  // Each of `entries` with the inserted entries around it.
  const groups = new Map(entries.map((entry) => [entry, [entry]]))
  let previousGroup: Entry[] | undefined
  let pending: Entry[] = []
  for (const entry of others) {
    if (groups.has(entry)) {
      previousGroup = [...pending, entry]
      groups.set(entry, previousGroup)
      pending = []
    } else if (previousGroup && pending.length === 0 && followsPrevious(entry)) previousGroup.push(entry)
    else pending.push(entry)
  }
  return entries.flatMap((entry) => groups.get(entry)!).concat(pending)
}

/** The heaviest subset of entries that are still in their original order. All others were moved. */
export function findUnmoved<Entry>(
  original: Iterable<Entry>,
  current: Iterable<Entry>,
  weigh: (entry: Entry) => number = () => 1,
): Set<Entry> {
  const indexes = new Map([...original].map((entry, index) => [entry, index]))
  // The best sequences so far, by ascending index of their last entry and by total weight. Each links to the rest of its sequence.
  const sequences: { index: number; weight: number; entry: Entry; rest?: (typeof sequences)[number] }[] = []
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
    const rest = sequences[start - 1]
    const weight = (rest?.weight ?? 0) + weigh(entry)
    // Sequences that end later without being heavier can't become the best one.
    while (end < sequences.length && sequences[end]!.weight <= weight) end++
    sequences.splice(start, end - start, { index, weight, entry, rest })
  }
  const unmoved = new Set<Entry>()
  for (let sequence = sequences.at(-1); sequence; sequence = sequence.rest) unmoved.add(sequence.entry)
  return unmoved
}
