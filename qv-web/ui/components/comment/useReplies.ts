import { useGetCommentThreadQuery } from 'qv-core/graphql/comment/generated/queries'
import type { TopComment } from './useCardComments'
import { NO_COMMENTS } from './useRetainedComments'

/** The replies to a comment, newest first. The first page comes with the comment and is refetched when the replies are shown. */
export function useReplies({ _id, children }: TopComment, areShown: boolean) {
  const { data, fetchMore } = useGetCommentThreadQuery({
    variables: { _id },
    skip: !areShown,
  })
  const page = data?.comment?.children ?? children
  return {
    replies: page?.results ?? NO_COMMENTS,
    hasMore: page?.hasMore ?? false,
    fetchOlder: () => fetchMore({ variables: { childrenCursor: page?.cursor } }),
  }
}
