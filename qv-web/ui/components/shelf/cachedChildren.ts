import type { ApolloCache, Reference } from '@apollo/client'
import type { ContentCard } from '../card/contentCard'

// Updates the cache after a card was created or moved, so that it appears in its new parent at once and disappears from the old one.

type ReadField = (name: string, from: Reference) => unknown

const idOf = (_id: string) => `ContentCard:${_id}`

export function addToCachedParent(cache: ApolloCache, parentId: string, cardId: string) {
  cache.modify({
    id: idOf(parentId),
    fields: {
      children: (children: readonly Reference[] | null) => [
        ...(children ?? []).filter(({ __ref }) => __ref !== idOf(cardId)),
        { __ref: idOf(cardId) },
      ],
    },
  })
}

/** `card` must be the record from before the move. */
export function removeFromCachedParent(cache: ApolloCache, { _id, reference }: Pick<ContentCard, '_id' | 'reference'>) {
  const others = (list: readonly Reference[] | null | undefined, { readField }: { readField: ReadField }) =>
    list?.filter((card) => readField('_id', card) !== _id)
  const withoutCard = ((page: { results?: Reference[] } | null, details: { readField: ReadField }) =>
    page && { ...page, results: others(page.results, details) }) as never
  cache.modify({ fields: { booksFromShelf: others as never, paginatedChildrenFromCard: withoutCard } })
  // A group's dashboards are paginated lists of cards too.
  const group = reference?.groupSource
  if (group) cache.modify({ id: `Group:${group._id}`, fields: { dashboard: withoutCard } })
  for (const id of Object.keys(cache.extract() as object))
    if (id.startsWith(idOf(''))) cache.modify({ id, fields: { children: others as never } })
}
