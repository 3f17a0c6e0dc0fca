import type { CommentFragment } from 'qv-core/graphql/comment/generated/fragments'
import { useGetCommentThreadQuery } from 'qv-core/graphql/comment/generated/queries'

/** A comment that somebody comes to read, as long as the list has not got so far back. */
export function useOlderComment(soughtId: string | null | undefined, listed: readonly CommentFragment[] | undefined) {
  const isOlder = Boolean(soughtId && listed && !listed.some(({ _id }) => _id === soughtId))
  const { data } = useGetCommentThreadQuery({ variables: { _id: soughtId ?? '' }, skip: !isOlder })
  return isOlder ? data?.comment : undefined
}
