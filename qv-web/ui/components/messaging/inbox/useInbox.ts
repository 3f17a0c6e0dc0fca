import { useApolloClient } from '@apollo/client/react'
import { useReconnection } from 'qv-core/client/reconnection'
import { GetUserMessageThreads } from 'qv-core/graphql/message/generated/queries'
import { useOnNewMessageOnThreadSubscription } from 'qv-core/graphql/message/generated/subscriptions'
import { useAppResume } from 'qv-core/services/useAppResume'
import { useInfiniteScrollQuery } from 'qv-core/utilities/useInfiniteScrollQuery'
import { useMemo } from 'react'
import { putThreadFirst } from '../cachedThreads'

const AHEAD = 100

/** The current user's conversations, the latest first, as they are at any moment. */
export function useInbox(userId: string | undefined) {
  const { cache, query } = useApolloClient()
  const { queryResult, setRef } = useInfiniteScrollQuery({
    query: {
      query: GetUserMessageThreads,
      options: { variables: { userId }, skip: !userId },
    },
    visibleOffset: AHEAD,
  })
  const { data, loading, error } = queryResult
  const page = data?.getUserMessageThreads

  useOnNewMessageOnThreadSubscription({
    variables: { userId: userId ?? '' },
    skip: !userId,
    onData({ data }) {
      const thread = data.data?.newMessageOnThread
      if (thread && userId) putThreadFirst(cache, userId, thread)
    },
  })

  /** Loads as much again as there is, so that the list keeps its length. */
  const refetch = () =>
    query({
      query: GetUserMessageThreads,
      variables: { userId, threadLimit: Math.max(20, page?.threads?.length ?? 0) },
      fetchPolicy: 'network-only',
    })
  const refetchQuietly = () => refetch().catch(() => undefined)
  useAppResume(refetchQuietly)
  useReconnection(refetchQuietly)

  const threads = useMemo(
    () => (page?.threads ?? []).toSorted((one, other) => ((one.updated ?? '') > (other.updated ?? '') ? -1 : 1)),
    [page?.threads],
  )
  return { threads, loading, error, refetch, setLast: setRef }
}
