// How a cached list changes when something is added or goes away. Every element has an `_id`; the list itself stays as it is.

interface Identified {
  _id: string
}

export const dropById = <Element extends Identified>(list: readonly Element[] | null | undefined, _id: string): Element[] =>
  (list ?? []).filter((element) => element._id !== _id)

/** The new element first, once. */
export const putFirst = <Element extends Identified>(list: readonly Element[] | null | undefined, element: Element): Element[] => [
  element,
  ...dropById(list, element._id),
]

/** The new elements last. What was there already stays where it is. */
export function putLast<Element extends Identified>(list: readonly Element[] | null | undefined, elements: readonly Element[]): Element[] {
  const known = new Set(list?.map(({ _id }) => _id))
  return [...(list ?? []), ...elements.filter(({ _id }) => !known.has(_id))]
}
