import type { ApolloCache, Reference } from '@apollo/client'
import type { Modifier, ModifierDetails } from '@apollo/client/cache'

// Helpers that add elements to a list or remove them by `_id`, without changing the original.

interface Identified {
  _id: string
}

export const removeById = <Element extends Identified>(list: readonly Element[] | null | undefined, _id: string): Element[] =>
  (list ?? []).filter((element) => element._id !== _id)

/** Appends the elements that the list doesn't have yet. */
export function appendNew<Element extends Identified>(
  list: readonly Element[] | null | undefined,
  elements: readonly Element[],
): Element[] {
  const ids = new Set(list?.map(({ _id }) => _id))
  return [...(list ?? []), ...elements.filter(({ _id }) => !ids.has(_id))]
}

type References = readonly Reference[]

/** The cache normalizes records: its lists hold references to them. */
export const referenceTo = (cache: ApolloCache, record: { __typename: string; _id: string }): Reference => ({
  __ref: cache.identify(record)!,
})

export const withoutReference = (list: References | null | undefined, { __ref }: Reference): References =>
  (list ?? []).filter((each) => each.__ref !== __ref)

/** Moves the reference to the front if the list already has it. */
export const prependReference = (list: References | null | undefined, reference: Reference): References => [
  reference,
  ...withoutReference(list, reference),
]

interface StoredList {
  /** The record whose field is the list. Undefined for a field of `Query`. */
  of?: Reference
  field: string
  /** The key arguments that identify the list, as in `typePolicies.ts`. */
  key?: object
  /** The field of the page that holds the list. */
  list: string
}

/**
 * Changes a list in the cache without rewriting its records, which would be slow for a long list. Does nothing if the list isn't cached.
 */
export function updateCachedList(
  cache: ApolloCache,
  { of, field, key, list }: StoredList,
  change: (list: References, readField: ModifierDetails['readField']) => References,
) {
  const name = key ? `${field}:${JSON.stringify(key)}` : field
  const changePage: Modifier<Record<string, References | null> | null> = (page, { storeFieldName, readField }) =>
    page && storeFieldName === name ? { ...page, [list]: change(page[list] ?? [], readField) } : page
  cache.modify({ id: of?.__ref ?? 'ROOT_QUERY', fields: { [field]: changePage as never } })
}
