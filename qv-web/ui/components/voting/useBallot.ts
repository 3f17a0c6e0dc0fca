import { useEffect, useEffectEvent, useState } from 'react'
import type { ContentCard } from '../card/contentCard'
import { getNextPost } from './nextPost'

const POLL_INTERVAL = 10_000

/** A list of posts that can load more. */
export interface Ballot {
  childrenFromCard: readonly ContentCard[]
  fetchMore(): Promise<unknown>
  startPolling(interval: number): void
  stopPolling(): void
}

/** Goes through a list post by post. At the end it loads more, and then polls until somebody posts. */
export function useBallot({ childrenFromCard: posts, fetchMore, startPolling, stopPolling }: Ballot) {
  const [skipped, setSkipped] = useState<readonly string[]>([])
  /** The list's length when the server had no more posts. */
  const [end, setEnd] = useState(-1)
  const post = getNextPost(posts, skipped)
  const isOut = post === undefined
  // A refetch shortens the list to its first page.
  const isFinished = isOut && posts.length <= end

  const askForMore = useEffectEvent((length: number) =>
    fetchMore().then(
      () => setEnd(length),
      () => undefined,
    ),
  )
  useEffect(() => {
    if (isOut && !isFinished) askForMore(posts.length)
  }, [isOut, isFinished, posts.length])

  useEffect(() => {
    if (!isOut) return
    startPolling(POLL_INTERVAL)
    return stopPolling
  }, [isOut, startPolling, stopPolling])

  return { post, isFinished, skip: (id: string) => setSkipped((present) => [...present, id]) }
}
