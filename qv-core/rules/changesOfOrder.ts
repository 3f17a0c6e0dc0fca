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

/** The most entries that still stand in their former order: the others were moved. */
export function findUnmoved<Name>(former: Iterable<Name>, present: Iterable<Name>): Set<Name> {
  const places = new Map([...former].map((name, place) => [name, place]))
  // The rows that go on for one, two, three … entries, each of them the one that ends earliest.
  const rows: { place: number; name: Name; earlier?: (typeof rows)[number] }[] = []
  for (const name of present) {
    const place = places.get(name)
    if (place === undefined) continue
    let [length, longest] = [0, rows.length]
    while (length < longest) {
      const middle = (length + longest) >> 1
      if (rows[middle]!.place < place) length = middle + 1
      else longest = middle
    }
    rows[length] = { place, name, earlier: rows[length - 1] }
  }
  const unmoved = new Set<Name>()
  for (let row = rows.at(-1); row; row = row.earlier) unmoved.add(row.name)
  return unmoved
}
