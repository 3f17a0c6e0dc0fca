import { useEffect, useEffectEvent, useState } from 'react'
import type { ContentCard } from '../card/contentCard'
import { getNextPost } from './nextPost'

const POLL_INTERVAL = 10_000

/** A list of posts, and how it grows. */
export interface Ballot {
  childrenFromCard: readonly ContentCard[]
  fetchMore(): Promise<unknown>
  startPolling(interval: number): void
  stopPolling(): void
}

/** Goes through a list post by post. At its end more is asked for, and then again and again until somebody posts. */
export function useBallot({ childrenFromCard: posts, fetchMore, startPolling, stopPolling }: Ballot) {
  const [skipped, setSkipped] = useState<readonly string[]>([])
  /** How long the list was when nothing more came. */
  const [end, setEnd] = useState(-1)
  const post = getNextPost(posts, skipped)
  const isOut = post === undefined
  // Asked for again, the list is as long as its first page.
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
