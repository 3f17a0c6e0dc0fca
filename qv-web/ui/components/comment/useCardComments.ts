import { addCommentToCache, removeCommentFromCache } from 'qv-core/client/cacheUpdates'
import { useReconnection } from 'qv-core/client/reconnection'
import { useGetCommentsForCardQuery } from 'qv-core/graphql/comment/generated/queries'
import { useOnNewCommentSubscription, useOnNewMessageSubscription } from 'qv-core/graphql/comment/generated/subscriptions'
import { useAppResume } from 'qv-core/services/useAppResume'

/** The comments below a card, newest first. They come and go as others write and delete them. */
export function useCardComments(cardUrl: string) {
  const { data, error, refetch, fetchMore } = useGetCommentsForCardQuery({
    variables: { url: cardUrl },
  })
  useAppResume(refetch)
  useReconnection(refetch)

  const watched = { variables: { urls: [cardUrl] } }
  useOnNewCommentSubscription({
    ...watched,
    onData({ client, data }) {
      const comment = data.data?.commentAdded
      if (comment) addCommentToCache(client.cache, comment, { cardUrl })
    },
  })
  useOnNewMessageSubscription({
    ...watched,
    onData({ client, data }) {
      const comment = data.data?.commentDeleted
      if (comment) removeCommentFromCache(client.cache, comment, { cardUrl })
    },
  })

  const page = data?.commentsForCard
  return {
    comments: page?.results ?? undefined,
    /** Whether there is no such card, or none that this person may read. */
    isGone: page === null,
    hasMore: page?.hasMore ?? false,
    error,
    refetch,
    fetchOlder: () => fetchMore({ variables: { cursor: page?.cursor } }),
  }
}

type Comments = NonNullable<ReturnType<typeof useCardComments>['comments']>
/** A comment right below a card, with the first of its replies. */
export type TopComment = Comments[number]
