/**
 * The names of one list with those that only the other has: each before the one that it precedes there, or after the one that
 * it is joined to.
 */
export function weave<Name>(names: readonly Name[], others: Iterable<Name>, isJoined: (name: Name) => boolean = () => false): Name[] {
  const known = new Set(names)
  const preceding = new Map<Name, Name[]>()
  const following = new Map<Name, Name[]>()
  let waiting: Name[] = []
  let joined: Name[] | undefined
  for (const name of others) {
    if (known.has(name)) {
      if (waiting.length > 0) preceding.set(name, waiting)
      waiting = []
      joined = []
      following.set(name, joined)
    } else if (joined && waiting.length === 0 && isJoined(name)) joined.push(name)
    else waiting.push(name)
  }
  const woven: Name[] = []
  for (const name of names) {
    for (const each of preceding.get(name) ?? []) woven.push(each)
    woven.push(name)
    for (const each of following.get(name) ?? []) woven.push(each)
  }
  return woven.concat(waiting)
}

/** The entries that still stand in their former order, as many or as weighty as can be: the others were moved. */
export function findUnmoved<Name>(former: Iterable<Name>, present: Iterable<Name>, weigh: (name: Name) => number = () => 1): Set<Name> {
  const places = new Map([...former].map((name, place) => [name, place]))
  // Rows of entries, each of them weightier than all that end earlier.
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
