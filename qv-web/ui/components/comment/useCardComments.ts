import { addCommentToCache, removeCommentFromCache } from 'qv-core/client/cacheUpdates'
import { useReconnection } from 'qv-core/client/reconnection'
import { useGetCommentsForCardQuery } from 'qv-core/graphql/comment/generated/queries'
import { useOnNewCommentSubscription, useOnNewMessageSubscription } from 'qv-core/graphql/comment/generated/subscriptions'
import { useAppResume } from 'qv-core/services/useAppResume'

/** The comments on a card, newest first. Subscriptions add and remove comments live. */
export function useCardComments(cardUrl: string) {
  const { data, error, refetch, fetchMore } = useGetCommentsForCardQuery({
    variables: { url: cardUrl },
  })
  useAppResume(refetch)
  useReconnection(refetch)

  const subscriptionOptions = { variables: { urls: [cardUrl] } }
  useOnNewCommentSubscription({
    ...subscriptionOptions,
    onData({ client, data }) {
      const comment = data.data?.commentAdded
      if (comment) addCommentToCache(client.cache, comment, { cardUrl })
    },
  })
  useOnNewMessageSubscription({
    ...subscriptionOptions,
    onData({ client, data }) {
      const comment = data.data?.commentDeleted
      if (comment) removeCommentFromCache(client.cache, comment, { cardUrl })
    },
  })

  const page = data?.commentsForCard
  return {
    comments: page?.results ?? undefined,
    /** The card doesn't exist or the user may not see it. */
    isUnavailable: page === null,
    hasMore: page?.hasMore ?? false,
    error,
    refetch,
    fetchOlder: () => fetchMore({ variables: { cursor: page?.cursor } }),
  }
}

type Comments = NonNullable<ReturnType<typeof useCardComments>['comments']>
/** A top-level comment with its first page of replies. */
export type TopComment = Comments[number]
