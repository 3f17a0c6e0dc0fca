/**
 * Inserts the names that only `others` has into `names`: each before its successor there, or after its predecessor if `followsPrevious`
 * says so.
 */
export function mergeOrder<Name>(
  names: readonly Name[],
  others: Iterable<Name>,
  followsPrevious: (name: Name) => boolean = () => false,
): Name[] {
  // Each of `names` with the inserted names around it.
  const groups = new Map(names.map((name) => [name, [name]]))
  let previousGroup: Name[] | undefined
  let pending: Name[] = []
  for (const name of others) {
    if (groups.has(name)) {
      previousGroup = [...pending, name]
      groups.set(name, previousGroup)
      pending = []
    } else if (previousGroup && pending.length === 0 && followsPrevious(name)) previousGroup.push(name)
    else pending.push(name)
  }
  return names.flatMap((name) => groups.get(name)!).concat(pending)
}

/** The heaviest subset of entries that are still in their original order. All others were moved. */
export function findUnmoved<Name>(original: Iterable<Name>, current: Iterable<Name>, weigh: (name: Name) => number = () => 1): Set<Name> {
  const indexes = new Map([...original].map((name, index) => [name, index]))
  // The best sequences so far, by ascending index of their last entry and by total weight. Each links to the rest of its sequence.
  const sequences: { index: number; weight: number; name: Name; rest?: (typeof sequences)[number] }[] = []
  for (const name of current) {
    const index = indexes.get(name)
    if (index === undefined) continue
    // Binary search for the first sequence that ends at or after this index.
    let [start, end] = [0, sequences.length]
    while (start < end) {
      const middle = (start + end) >> 1
      if (sequences[middle]!.index < index) start = middle + 1
      else end = middle
    }
    const rest = sequences[start - 1]
    const weight = (rest?.weight ?? 0) + weigh(name)
    // Sequences that end later without being heavier can't become the best one.
    while (end < sequences.length && sequences[end]!.weight <= weight) end++
    sequences.splice(start, end - start, { index, weight, name, rest })
  }
  const unmoved = new Set<Name>()
  for (let sequence = sequences.at(-1); sequence; sequence = sequence.rest) unmoved.add(sequence.name)
  return unmoved
}
