import { useCurrentUser } from 'qv-core/client/currentUser'
import { useEffect, useState } from 'react'
import type { ContentCard } from '../../components/card/contentCard'

/** How long to wait for the server before cached posts are shown, in ms. */
const MAX_DELAY = 600

/** Whether a feed was shown since the client started. Later feeds don't wait for the server. */
let wasShown = false

/**
 * The newest posts of a feed. Those that arrive while it is on screen are held back until the user asks for them, so that nothing moves
 * under their finger. The user's own posts appear at once.
 */
export function usePendingNews(cards: readonly ContentCard[] | undefined, isLoading: boolean) {
  const { currentUser } = useCurrentUser()
  const [isReady, setReady] = useState(wasShown)
  const [firstId, setFirstId] = useState<string>()
  useEffect(() => {
    const timer = setTimeout(() => setReady(true), MAX_DELAY)
    return () => clearTimeout(timer)
  }, [])
  if (!isReady && cards && !isLoading) setReady(true)

  const index = cards?.findIndex(({ _id }) => _id === firstId) ?? -1
  if (isReady && cards?.length && index < 0) setFirstId(cards[0]._id)
  wasShown ||= isReady

  const newerCards = cards?.slice(0, Math.max(index, 0)) ?? []
  const ownCards = newerCards.filter(({ author }) => author?._id === currentUser?._id)
  return {
    shown: isReady ? cards && [...ownCards, ...cards.slice(Math.max(index, 0))] : undefined,
    waiting: newerCards.length - ownCards.length,
    show: () => setFirstId(cards?.[0]?._id),
  }
}
