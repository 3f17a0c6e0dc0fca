import { useApolloClient } from '@apollo/client/react'
import { useReconnection } from 'qv-core/client/reconnection'
import { GetUserMessageThreads } from 'qv-core/graphql/message/generated/queries'
import { useOnNewMessageOnThreadSubscription } from 'qv-core/graphql/message/generated/subscriptions'
import { useAppResume } from 'qv-core/services/useAppResume'
import { useMemo } from 'react'
import { usePagedList } from '../../generic/PagedList'
import { updateThread } from '../cachedThreads'

/** The size of each page after the first. */
const NEXT_PAGE_SIZE = 8

/** The user's conversations, latest first, with live updates. */
export function useInbox(userId: string | undefined) {
  const { cache, query } = useApolloClient()
  const { items, ...list } = usePagedList({
    query: GetUserMessageThreads,
    variables: { userId },
    skip: !userId,
    getPage: ({ getUserMessageThreads: page }) => page && { ...page, results: page.threads },
    getNextQuery: ({ cursor }) => ({ variables: { cursor, threadLimit: NEXT_PAGE_SIZE, messageLimit: 1 } }),
  })

  useOnNewMessageOnThreadSubscription({
    variables: { userId: userId ?? '' },
    skip: !userId,
    onData({ data }) {
      const thread = data.data?.newMessageOnThread
      if (thread && userId) updateThread(cache, userId, thread)
    },
  })

  /** Refetches as many conversations as are loaded, so that the list keeps its length. */
  const refetch = () =>
    query({
      query: GetUserMessageThreads,
      variables: { userId, threadLimit: Math.max(20, items?.length ?? 0) },
      fetchPolicy: 'network-only',
    })
  const refetchQuietly = () => refetch().catch(() => undefined)
  useAppResume(refetchQuietly)
  useReconnection(refetchQuietly)

  const threads = useMemo(() => items?.toSorted((one, other) => ((one.updated ?? '') > (other.updated ?? '') ? -1 : 1)), [items])
  return { ...list, items: threads, refetch }
}
