/** Moves an item to the position of another one. The items between them shift. */
export function moveItem<Item>(items: readonly Item[], moved: Item, target: Item): Item[] {
  const to = items.indexOf(target)
  return items.filter((item) => item !== moved).toSpliced(to, 0, moved)
}
