import { type ErrorLike, NetworkStatus } from '@apollo/client'
import { useCurrentUser } from 'qv-core/client/currentUser'
import { hasPrefetchedResult } from 'qv-core/client/deferCacheWrites'
import {
  GetRandomEngagementCardSampling,
  type GetRandomEngagementCardSamplingQuery,
  PaginatedNewsFeed,
  type PaginatedNewsFeedQuery,
  usePaginatedNewsFeedQuery,
} from 'qv-core/graphql/card/generated/queries'
import { useInfiniteScrollQuery } from 'qv-core/utilities/useInfiniteScrollQuery'
import { useEffect, useRef, useState } from 'react'
import { hookComponent } from '../generic/hookComponent'

const NEXT_PAGE_OFFSET = 800
const NEWS_LIMIT = 25

const isReloading = (status: NetworkStatus) => status === NetworkStatus.loading || status === NetworkStatus.refetch

/** Cards that the server picks by engagement. Each further page excludes the cards that are already loaded. */
function useEngagementSampling(isSkipped: boolean) {
  /** Set when the server has no more cards: the joined ids of the loaded cards. If a refetch changes these, there may be more again. */
  const [completeIds, setCompleteIds] = useState<string>()
  const [pageError, setPageError] = useState<unknown>()
  const { setRef, queryResult, getNextPage } = useInfiniteScrollQuery({
    query: {
      query: GetRandomEngagementCardSampling,
      options: { skip: isSkipped },
    },
    visibleOffset: NEXT_PAGE_OFFSET,
    async customNextPage({ fetchMore }) {
      if (!hasMoreResults) return
      setPageError(undefined)
      const result = await fetchMore({ variables: { cardBlacklist: cardIds } }).catch(setPageError)
      if (result?.data?.getRandomEngagementCardSampling?.length === 0) setCompleteIds(cardIds.join())
    },
  })
  const { data, error, networkStatus, refetch } = queryResult
  const sampledCards = data?.getRandomEngagementCardSampling
  const cardIds = sampledCards?.map(({ _id }) => _id) ?? []
  const hasMoreResults = cardIds.length > 0 && cardIds.join() !== completeIds
  return {
    sampledCards,
    cardIds,
    hasMoreResults,
    setRef,
    error,
    pageError,
    getNextPage,
    isLoading: isReloading(networkStatus),
    // Errors are returned as `error`.
    refetch: () => refetch().catch(() => undefined),
  }
}

/** `refetchNews` does nothing if the news was loaded less than this ago, in ms. */
const FRESH_FOR = 10_000

/** How long the page waits for the first news after the sample has arrived, in ms. */
const MAX_NEWS_DELAY = 600

/**
 * The latest unread cards that the sample hasn't shown. They are at the top of the page. Newer ones are only added when the user asks for
 * them, so that nothing moves while they read or tap.
 */
function useWhatsNewCards(userId: string | undefined, sampledIds: readonly string[], isSampled: boolean) {
  // A result that was prefetched with the page is fresh enough to be shown first.
  const [fetchPolicy] = useState<'cache-and-network' | 'network-only'>(() =>
    hasPrefetchedResult(PaginatedNewsFeed) ? 'cache-and-network' : 'network-only',
  )
  const { data, networkStatus, refetch } = usePaginatedNewsFeedQuery({
    variables: { limit: NEWS_LIMIT },
    skip: !userId,
    fetchPolicy,
    nextFetchPolicy: 'cache-first',
    notifyOnNetworkStatusChange: true,
  })
  // Cards stay in the list after the user has read them, until the user asks for newer ones.
  const [shownIds, setShownIds] = useState<readonly string[]>([])
  const [isSettled, setSettled] = useState(false)
  useEffect(() => {
    if (!isSampled) return
    const timer = setTimeout(() => setSettled(true), MAX_NEWS_DELAY)
    return () => clearTimeout(timer)
  }, [isSampled])

  const loadedAt = useRef(0)
  useEffect(() => {
    if (data) loadedAt.current = Date.now()
  }, [data])

  const news = data?.paginatedNewsFeed?.results ?? []
  const isShown = ({ _id }: Card) => shownIds.includes(_id) || sampledIds.includes(_id)
  const unread = news.filter((card) => !card.currentUserHasRead && !isShown(card))
  /** Ids of the first result. If a later one contains another card by the viewer, it has just been posted and is shown at once. */
  const [firstIds, setFirstIds] = useState<readonly string[]>()
  if (data && !firstIds) setFirstIds(news.map(({ _id }) => _id))
  const added = isSettled ? unread.filter(({ _id, author }) => author?._id === userId && firstIds?.includes(_id) === false) : unread
  if (added.length > 0) setShownIds([...shownIds, ...added.map(({ _id }) => _id)])
  if (data && !isSettled) setSettled(true)

  /** Starts again with the cards that are unread now. */
  function showNews() {
    setShownIds([])
    setSettled(false)
  }
  return {
    whatsNewCards: news.filter(({ _id }) => shownIds.includes(_id)),
    pendingNews: isSettled ? unread.length : 0,
    showNews,
    // Errors are in the query's state, and the list is kept.
    refetchNews: async () => {
      if (Date.now() - loadedAt.current > FRESH_FOR) await refetch().catch(() => undefined)
    },
    async refetchNewContent() {
      if (await refetch().catch(() => undefined)) showNews()
    },
    isLoadingNews: isReloading(networkStatus),
    isSettled,
  }
}

type Card = NonNullable<NonNullable<PaginatedNewsFeedQuery['paginatedNewsFeed']>['results']>[number]

export interface EngagementSampling {
  sampledCards: GetRandomEngagementCardSamplingQuery['getRandomEngagementCardSampling']
  hasMoreResults: boolean
  /** A ref for the element at the end of the sample. */
  setRef(end: Element | null): void
  /** Why the next page failed to load. */
  pageError?: unknown
  getNextPage(): Promise<unknown>
  error?: ErrorLike
  isLoading: boolean
  refetch(): Promise<unknown>
  whatsNewCards: Card[]
  /** The number of newer cards that aren't shown yet. */
  pendingNews: number
  showNews(): void
  refetchNews(): Promise<unknown>
  isLoadingNews: boolean
  refetchNewContent(): Promise<unknown>
  /** Whether the page can be shown: the first news has arrived, or took too long. */
  isSettled: boolean
}

function useSampling(): EngagementSampling {
  const { currentUser } = useCurrentUser()
  const { cardIds, sampledCards, ...sampling } = useEngagementSampling(!currentUser)
  const news = useWhatsNewCards(currentUser?._id, cardIds, Boolean(sampledCards || sampling.error))
  // Cards that are already at the top stay there, even if a later sample contains them too.
  const isAbove = ({ _id }: Pick<Card, '_id'>) => news.whatsNewCards.some((card) => card._id === _id)
  return { ...sampling, ...news, sampledCards: sampledCards?.filter((card) => !isAbove(card)) }
}

export default hookComponent(useSampling)
