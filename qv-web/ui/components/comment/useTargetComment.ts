import type { CommentFragment } from 'qv-core/graphql/comment/generated/fragments'
import { useGetCommentThreadQuery } from 'qv-core/graphql/comment/generated/queries'

/** Loads the comment that a link leads to if it isn't in the part of the list that has been loaded. */
export function useTargetComment(targetId: string | null | undefined, listed: readonly CommentFragment[] | undefined) {
  const isOlder = Boolean(targetId && listed && !listed.some(({ _id }) => _id === targetId))
  const { data } = useGetCommentThreadQuery({ variables: { _id: targetId ?? '' }, skip: !isOlder })
  return isOlder ? data?.comment : undefined
}
