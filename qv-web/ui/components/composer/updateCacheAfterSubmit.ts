import type { ApolloCache, Reference } from '@apollo/client'
import { prependReference, referenceTo } from 'qv-core/client/listUpdates'
import { FilterType } from 'qv-core/graphql/generated/schemaTypes'
import { isNews } from 'qv-core/rules/cardFacts'
import { CARD_EVENT, CARD_GROUP } from '../card/cardTypes'
import type { ContentCard } from '../card/contentCard'

interface Page {
  results?: readonly Reference[] | null
}

/** Reads a list's query arguments from its field name in the cache. */
const argumentsOf = (storeFieldName: string): Record<string, unknown> => JSON.parse(storeFieldName.slice(storeFieldName.indexOf(':') + 1))

const EVENTS: readonly (string | null | undefined)[] = [CARD_EVENT, CARD_GROUP]

interface NewCardLocation {
  feedUrl: string | null | undefined
  userId: string | undefined
}

/** Adds a new card to the start of all cached lists to which it belongs, without refetching them. */
export function updateCacheAfterSubmit(cache: ApolloCache, card: ContentCard, { feedUrl, userId }: NewCardLocation) {
  const addCard = (list: readonly Reference[] | null | undefined) => prependReference(list, referenceTo(cache, card))
  function addToFeed(page: Page | null, { storeFieldName, DELETE }: { storeFieldName: string; DELETE: unknown }) {
    const { url, sortType, tags } = argumentsOf(storeFieldName)
    if (!page || url !== feedUrl || sortType === FilterType.Archived || (tags as string[] | undefined)?.length) return page
    // Only the server can sort an event into these lists, so they are removed from the cache and refetched.
    if (sortType === FilterType.Upcoming || sortType === FilterType.Past) return EVENTS.includes(card.type) ? DELETE : page
    return { ...page, results: addCard(page.results) }
  }
  const addTo = (isMatch: (args: Record<string, unknown>) => boolean) =>
    ((page: Page | null, { storeFieldName }: { storeFieldName: string }) =>
      page && isMatch(argumentsOf(storeFieldName)) ? { ...page, results: addCard(page.results) } : page) as never

  const groupId = card.reference?.groupSource?._id
  const isNewsCard = isNews(card.type, card.library_settings)
  cache.modify({
    fields: {
      paginatedChildrenFromCard: addToFeed as never,
      userFeed: addTo(({ _id }) => isNewsCard && _id === userId),
      paginatedNewsFeed: addTo((list) => isNewsCard && !list.filterIds && (!list.groupId || list.groupId === groupId)),
    },
  })
  cache.modify({ id: `User:${userId}`, fields: { createdContent: addCard as never } })
}
