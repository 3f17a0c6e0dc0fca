import { useCurrentUser } from 'qv-core/client/currentUser'
import { useEffect, useState } from 'react'
import type { ContentCard } from '../../components/card/contentCard'

/** How long to wait for the server before cached posts are shown, in ms. */
const MAX_DELAY = 600

/** When the user returns to the page, the feed is shown at once. */
let wasShown = false

/**
 * The newest posts of a feed. Those that arrive while it is on screen are held back until the user asks for them, so that nothing moves
 * under their finger. The user's own posts appear at once.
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
