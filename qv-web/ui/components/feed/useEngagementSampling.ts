import { type ErrorLike, NetworkStatus } from '@apollo/client'
import { useCurrentUser } from 'qv-core/client/currentUser'
import { hasEarlyResult } from 'qv-core/client/deferCacheWrites'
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

/** Cards that the server picks by how much they stir people. Each further page has others than those that are there. */
function useEngagementSampling(isSkipped: boolean) {
  /** The list behind which nothing more came. */
  const [endOf, setEndOf] = useState<string>()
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
      const answer = await fetchMore({ variables: { cardBlacklist: cardIds } }).catch(setPageError)
      if (answer?.data?.getRandomEngagementCardSampling?.length === 0) setEndOf(cardIds.join())
    },
  })
  const { data, error, networkStatus, refetch } = queryResult
  const sampledCards = data?.getRandomEngagementCardSampling
  const cardIds = sampledCards?.map(({ _id }) => _id) ?? []
  const hasMoreResults = cardIds.length > 0 && cardIds.join() !== endOf
  return {
    sampledCards,
    cardIds,
    hasMoreResults,
    setRef,
    error,
    pageError,
    getNextPage,
    isLoading: isReloading(networkStatus),
    // What failed stands in "error".
    refetch: () => refetch().catch(() => undefined),
  }
}

/** News that came this short a time ago are still the latest. */
const FRESH_FOR = 10_000

/** So long the first news may take after the sample before the page shows that without them. */
const MAX_NEWS_DELAY = 600

/**
 * The latest cards that the person hasn't read and that the sample didn't show before. They stand above everything else: what
 * comes later waits until he asks for it, so that nothing moves under his finger.
 */
function useWhatsNewCards(userId: string | undefined, sampledIds: readonly string[], isSampled: boolean) {
  // What came with the page is as new as news can be: the first picture has it.
  const [fetchPolicy] = useState<'cache-and-network' | 'network-only'>(() =>
    hasEarlyResult(PaginatedNewsFeed) ? 'cache-and-network' : 'network-only',
  )
  const { data, networkStatus, refetch } = usePaginatedNewsFeedQuery({
    variables: { limit: NEWS_LIMIT },
    skip: !userId,
    fetchPolicy,
    nextFetchPolicy: 'cache-first',
    notifyOnNetworkStatusChange: true,
  })
  // A card that is read here stays where it is until somebody asks for news again.
  const [shownIds, setShownIds] = useState<readonly string[]>([])
  const [isSettled, setSettled] = useState(false)
  useEffect(() => {
    if (!isSampled) return
    const timer = setTimeout(() => setSettled(true), MAX_NEWS_DELAY)
    return () => clearTimeout(timer)
  }, [isSampled])

  const cameAt = useRef(0)
  useEffect(() => {
    if (data) cameAt.current = Date.now()
  }, [data])

  const news = data?.paginatedNewsFeed?.results ?? []
  const isShown = ({ _id }: Card) => shownIds.includes(_id) || sampledIds.includes(_id)
  const unread = news.filter((card) => !card.currentUserHasRead && !isShown(card))
  /** What the first answer brought. His own that come after it he has just written. */
  const [firstIds, setFirstIds] = useState<readonly string[]>()
  if (data && !firstIds) setFirstIds(news.map(({ _id }) => _id))
  const joining = isSettled ? unread.filter(({ _id, author }) => author?._id === userId && firstIds?.includes(_id) === false) : unread
  if (joining.length > 0) setShownIds([...shownIds, ...joining.map(({ _id }) => _id)])
  if (data && !isSettled) setSettled(true)

  /** Begins anew with those that are unread by now. */
  function showNews() {
    setShownIds([])
    setSettled(false)
  }
  return {
    whatsNewCards: news.filter(({ _id }) => shownIds.includes(_id)),
    pendingNews: isSettled ? unread.length : 0,
    showNews,
    // What failed stands in the query's own state, and the list stays.
    refetchNews: async () => {
      if (Date.now() - cameAt.current > FRESH_FOR) await refetch().catch(() => undefined)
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
  /** Takes the element at the end of the sample. */
  setRef(end: Element | null): void
  /** Why the next cards didn't come. */
  pageError?: unknown
  getNextPage(): Promise<unknown>
  error?: ErrorLike
  isLoading: boolean
  refetch(): Promise<unknown>
  whatsNewCards: Card[]
  /** How many more there are since. */
  pendingNews: number
  showNews(): void
  refetchNews(): Promise<unknown>
  isLoadingNews: boolean
  refetchNewContent(): Promise<unknown>
  /** Whether the page may be shown: the news are here, or late. */
  isSettled: boolean
}

function useSampling(): EngagementSampling {
  const { currentUser } = useCurrentUser()
  const { cardIds, sampledCards, ...sampling } = useEngagementSampling(!currentUser)
  const news = useWhatsNewCards(currentUser?._id, cardIds, Boolean(sampledCards || sampling.error))
  // What stands above already stays there, also where the sample comes later and has it too.
  const isAbove = ({ _id }: Pick<Card, '_id'>) => news.whatsNewCards.some((card) => card._id === _id)
  return { ...sampling, ...news, sampledCards: sampledCards?.filter((card) => !isAbove(card)) }
}

export default hookComponent(useSampling)
