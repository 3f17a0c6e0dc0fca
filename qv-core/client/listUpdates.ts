import type { ApolloCache, Reference } from '@apollo/client'
import type { Modifier, ModifierDetails } from '@apollo/client/cache'

// How a cached list changes when something is added or goes away. Every element has an `_id`; the list itself stays as it is.

interface Identified {
  _id: string
}

export const removeById = <Element extends Identified>(list: readonly Element[] | null | undefined, _id: string): Element[] =>
  (list ?? []).filter((element) => element._id !== _id)

/** The new elements last. What was there already stays where it is. */
export function appendNew<Element extends Identified>(
  list: readonly Element[] | null | undefined,
  elements: readonly Element[],
): Element[] {
  const known = new Set(list?.map(({ _id }) => _id))
  return [...(list ?? []), ...elements.filter(({ _id }) => !known.has(_id))]
}

type References = readonly Reference[]

/** The cache has each record once, and its lists refer to it. */
export const referenceTo = (cache: ApolloCache, record: { __typename: string; _id: string }): Reference => ({
  __ref: cache.identify(record)!,
})

export const withoutReference = (list: References | null | undefined, { __ref }: Reference): References =>
  (list ?? []).filter((each) => each.__ref !== __ref)

/** The new one first, once. */
export const prependReference = (list: References | null | undefined, reference: Reference): References => [
  reference,
  ...withoutReference(list, reference),
]

interface StoredList {
  /** The record that has it; without one it is an answer by itself. */
  of?: Reference
  field: string
  /** What tells it from other lists of the field, as `typePolicies.ts` names it. */
  key?: object
  member: string
}

/**
 * Changes a list where the cache has it. What is in it isn't written anew, which would take long where much is listed. A list
 * that isn't there needs no change.
 */
export function updateCachedList(
  cache: ApolloCache,
  { of, field, key, member }: StoredList,
  change: (list: References, readField: ModifierDetails['readField']) => References,
) {
  const name = key ? `${field}:${JSON.stringify(key)}` : field
  const changePage: Modifier<Record<string, References | null> | null> = (page, { storeFieldName, readField }) =>
    page && storeFieldName === name ? { ...page, [member]: change(page[member] ?? [], readField) } : page
  cache.modify({ id: of?.__ref ?? 'ROOT_QUERY', fields: { [field]: changePage as never } })
}
