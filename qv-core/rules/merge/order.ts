/**
 * Inserts the names that only `others` has into `names`: each before its successor there, or after its predecessor if `isJoined` says so.
 */
export function mergeOrder<Name>(names: readonly Name[], others: Iterable<Name>, isJoined: (name: Name) => boolean = () => false): Name[] {
  const rows = new Map(names.map((name) => [name, [name]]))
  let row: Name[] | undefined
  let waiting: Name[] = []
  for (const name of others) {
    if (rows.has(name)) {
      row = [...waiting, name]
      rows.set(name, row)
      waiting = []
    } else if (row && waiting.length === 0 && isJoined(name)) row.push(name)
    else waiting.push(name)
  }
  return names.flatMap((name) => rows.get(name)!).concat(waiting)
}

/** The heaviest subset of entries that are still in their former order. All others were moved. */
export function findUnmoved<Name>(former: Iterable<Name>, present: Iterable<Name>, weigh: (name: Name) => number = () => 1): Set<Name> {
  const places = new Map([...former].map((name, place) => [name, place]))
  // Candidates for the result, by ascending position and total weight; each links to its predecessor.
  const rows: { place: number; weight: number; name: Name; earlier?: (typeof rows)[number] }[] = []
  for (const name of present) {
    const place = places.get(name)
    if (place === undefined) continue
    let [index, end] = [0, rows.length]
    while (index < end) {
      const middle = (index + end) >> 1
      if (rows[middle]!.place < place) index = middle + 1
      else end = middle
    }
    const earlier = rows[index - 1]
    const weight = (earlier?.weight ?? 0) + weigh(name)
    while (end < rows.length && rows[end]!.weight <= weight) end++
    rows.splice(index, end - index, { place, weight, name, earlier })
  }
  const unmoved = new Set<Name>()
  for (let row = rows.at(-1); row; row = row.earlier) unmoved.add(row.name)
  return unmoved
}
