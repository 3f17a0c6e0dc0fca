/** The list with an item taken to the place of another; those between them move up. */
export function moveItem<Item>(items: readonly Item[], moved: Item, place: Item): Item[] {
  const to = items.indexOf(place)
  return items.filter((item) => item !== moved).toSpliced(to, 0, moved)
}
