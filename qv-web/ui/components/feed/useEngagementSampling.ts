import { type ErrorLike, NetworkStatus } from '@apollo/client'
import { useCurrentUser } from 'qv-core/client/currentUser'
import {
  GetRandomEngagementCardSampling,
  type GetRandomEngagementCardSamplingQuery,
  type PaginatedNewsFeedQuery,
  usePaginatedNewsFeedQuery,
} from 'qv-core/graphql/card/generated/queries'
import { useInfiniteScrollQuery } from 'qv-core/utilities/useInfiniteScrollQuery'
import { useState } from 'react'
import { reporter } from '../generic/reporter'

const NEXT_PAGE_OFFSET = 800
const NEWS_LIMIT = 25

const isLoadingAnew = (status: NetworkStatus) => status === NetworkStatus.loading || status === NetworkStatus.refetch

/** Cards that the server picks by how much they stir people. Each further page has others than those that are there. */
function useEngagementSampling(isSkipped: boolean) {
  /** The list behind which nothing more came. */
  const [endOf, setEndOf] = useState<string>()
  const { setRef, queryResult } = useInfiniteScrollQuery({
    query: {
      query: GetRandomEngagementCardSampling,
      options: { skip: isSkipped },
    },
    visibleOffset: NEXT_PAGE_OFFSET,
    async customNextPage({ fetchMore }) {
      if (!hasMoreResults) return
      const answer = await fetchMore({ variables: { cardBlacklist: cardIds } }).catch(() => undefined)
      if (answer?.data?.getRandomEngagementCardSampling?.length === 0) setEndOf(cardIds.join())
    },
  })
  const { data, error, networkStatus, refetch } = queryResult
  const sampledCards = data?.getRandomEngagementCardSampling
  const cardIds = sampledCards?.map(({ _id }) => _id) ?? []
  const hasMoreResults = cardIds.length > 0 && cardIds.join() !== endOf
  return { sampledCards, cardIds, hasMoreResults, setRef, error, refetch, isLoading: isLoadingAnew(networkStatus) }
}

/** The latest cards that the person hasn't read and that the sample doesn't show. */
function useWhatsNewCards(sampledIds: readonly string[], isSkipped: boolean) {
  const { data, networkStatus, refetch } = usePaginatedNewsFeedQuery({
    variables: { limit: NEWS_LIMIT },
    skip: isSkipped,
    fetchPolicy: 'network-only',
    nextFetchPolicy: 'cache-first',
    notifyOnNetworkStatusChange: true,
  })
  const news = data?.paginatedNewsFeed?.results ?? []
  // A card that is read here stays where it is until somebody asks for news again.
  const [newIds, setNewIds] = useState<readonly string[]>([])
  const unread = news.filter(({ _id, currentUserHasRead }) => !currentUserHasRead && !newIds.includes(_id))
  if (unread.length > 0) setNewIds([...newIds, ...unread.map(({ _id }) => _id)])

  async function refetchNewContent() {
    // What failed stands in the query's own state, and the list stays.
    const answer = await refetch().catch(() => undefined)
    if (answer) setNewIds([])
  }
  return {
    whatsNewCards: news.filter(({ _id }) => newIds.includes(_id) && !sampledIds.includes(_id)),
    refetchNewContent,
    isLoadingNews: isLoadingAnew(networkStatus),
  }
}

export interface EngagementSampling {
  sampledCards: GetRandomEngagementCardSamplingQuery['getRandomEngagementCardSampling']
  hasMoreResults: boolean
  /** Takes the element at the end of the sample. */
  setRef(end: Element | null): void
  error?: ErrorLike
  isLoading: boolean
  refetch(): Promise<unknown>
  whatsNewCards: NonNullable<NonNullable<PaginatedNewsFeedQuery['paginatedNewsFeed']>['results']>
  isLoadingNews: boolean
  refetchNewContent(): Promise<unknown>
}

function useSampling(): EngagementSampling {
  const { currentUser } = useCurrentUser()
  const { cardIds, ...sampling } = useEngagementSampling(!currentUser)
  return { ...sampling, ...useWhatsNewCards(cardIds, !currentUser) }
}

export default reporter(useSampling)
