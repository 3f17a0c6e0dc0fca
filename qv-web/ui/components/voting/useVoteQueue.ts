import { useEffect, useEffectEvent, useState } from 'react'
import type { ContentCard } from '../card/contentCard'
import { getNextPost } from './nextPost'

const POLL_INTERVAL = 10_000

/** A list of posts that can load more. */
export interface PostList {
  childrenFromCard: readonly ContentCard[]
  fetchMore(): Promise<unknown>
  startPolling(interval: number): void
  stopPolling(): void
}

/** Goes through a list post by post. At the end it loads more, and then polls until somebody posts. */
export function useVoteQueue({ childrenFromCard: posts, fetchMore, startPolling, stopPolling }: PostList) {
  const [skipped, setSkipped] = useState<readonly string[]>([])
  /** The list's length when the server had no more posts. */
  const [lengthAtEnd, setLengthAtEnd] = useState(-1)
  const post = getNextPost(posts, skipped)
  const hasNoPost = post === undefined
  // The length can also be smaller, because a refetch shortens the list to its first page.
  const isFinished = hasNoPost && posts.length <= lengthAtEnd

  const loadMore = useEffectEvent((length: number) =>
    fetchMore().then(
      () => setLengthAtEnd(length),
      () => undefined,
    ),
  )
  useEffect(() => {
    if (hasNoPost && !isFinished) loadMore(posts.length)
  }, [hasNoPost, isFinished, posts.length])

  useEffect(() => {
    if (!hasNoPost) return
    startPolling(POLL_INTERVAL)
    return stopPolling
  }, [hasNoPost, startPolling, stopPolling])

  return { post, isFinished, skip: (id: string) => setSkipped((previous) => [...previous, id]) }
}
