import type { CommentFragment } from 'qv-core/graphql/comment/generated/fragments'
import { useGetCommentThreadQuery } from 'qv-core/graphql/comment/generated/queries'

/** A comment that somebody comes to read, as long as the list has not got so far back. */
export function useTargetComment(targetId: string | null | undefined, listed: readonly CommentFragment[] | undefined) {
  const isOlder = Boolean(targetId && listed && !listed.some(({ _id }) => _id === targetId))
  const { data } = useGetCommentThreadQuery({ variables: { _id: targetId ?? '' }, skip: !isOlder })
  return isOlder ? data?.comment : undefined
}
