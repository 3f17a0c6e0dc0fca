import type { ApolloCache, Reference } from '@apollo/client'
import { FilterType } from 'qv-core/graphql/generated/schemaTypes'
import { isNews } from 'qv-core/rules/cardFacts'
import type { ContentCard } from '../card/contentCard'

interface Page {
  results?: readonly Reference[] | null
}

/** Which list of its kind the cache holds, as its name there says. */
const argumentsOf = (storeFieldName: string): Record<string, unknown> => JSON.parse(storeFieldName.slice(storeFieldName.indexOf(':') + 1))

interface NewCardPlace {
  feedUrl: string | null | undefined
  userId: string | undefined
}

/** Shows a new card at once, first in every list that holds such cards, without loading them again. */
export function updateCacheAfterSubmit(cache: ApolloCache, card: ContentCard, { feedUrl, userId }: NewCardPlace) {
  const reference = { __ref: cache.identify(card)! }
  const putFirst = (list: readonly Reference[] | null | undefined) => [
    reference,
    ...(list ?? []).filter(({ __ref }) => __ref !== reference.__ref),
  ]
  const addTo = (isWanted: (args: Record<string, unknown>) => boolean) =>
    ((page: Page | null, { storeFieldName }: { storeFieldName: string }) =>
      page && isWanted(argumentsOf(storeFieldName)) ? { ...page, results: putFirst(page.results) } : page) as never

  const groupId = card.reference?.groupSource?._id
  const isNewsCard = isNews(card.type, card.library_settings)
  cache.modify({
    fields: {
      paginatedChildrenFromCard: addTo(
        ({ url, sortType, tags }) => url === feedUrl && sortType !== FilterType.Archived && !(tags as string[] | undefined)?.length,
      ),
      userFeed: addTo(({ _id }) => isNewsCard && _id === userId),
      paginatedNewsFeed: addTo((list) => isNewsCard && !list.filterIds && (!list.groupId || list.groupId === groupId)),
    },
  })
  cache.modify({ id: `User:${userId}`, fields: { createdContent: putFirst as never } })
}
