import { useCurrentUser } from 'qv-core/client/currentUser'
import { useEffect, useState } from 'react'
import type { ContentCard } from '../../components/card/contentCard'

/** So long the server may take before the remembered posts are shown. */
const MAX_DELAY = 600

/** Who comes back to the page finds it as he left it. */
let wasShown = false

/**
 * The newest posts of a feed, without those that came while it was on screen: they wait until the person asks for them, so
 * that nothing moves under his finger. His own posts are there at once.
 */
export function usePendingNews(cards: readonly ContentCard[] | undefined, isLoading: boolean) {
  const { currentUser } = useCurrentUser()
  const [isReady, setReady] = useState(wasShown)
  const [top, setTop] = useState<string>()
  useEffect(() => {
    const timer = setTimeout(() => setReady(true), MAX_DELAY)
    return () => clearTimeout(timer)
  }, [])
  if (!isReady && cards && !isLoading) setReady(true)

  const index = cards?.findIndex(({ _id }) => _id === top) ?? -1
  if (isReady && cards?.length && index < 0) setTop(cards[0]._id)
  wasShown ||= isReady

  const above = cards?.slice(0, Math.max(index, 0)) ?? []
  const own = above.filter(({ author }) => author?._id === currentUser?._id)
  return {
    shown: isReady ? cards && [...own, ...cards.slice(Math.max(index, 0))] : undefined,
    waiting: above.length - own.length,
    show: () => setTop(cards?.[0]?._id),
  }
}
