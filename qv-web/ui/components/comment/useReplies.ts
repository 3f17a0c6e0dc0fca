import { useGetCommentThreadQuery } from 'qv-core/graphql/comment/generated/queries'
import type { TopComment } from './useCardComments'
import { NO_COMMENTS } from './useRetainedComments'

/** What answers a comment, newest first. The first ones came with it; they are asked for again when they are shown. */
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
