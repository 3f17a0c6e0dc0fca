import { useMarkCardsReadForLoggedInUserMutation } from 'qv-core/graphql/card/generated/mutations'
import { logger } from 'qv-core/services/logger'
import { useOnScreen } from 'qv-core/utilities/useInfiniteScrollQuery'
import { useEffect, useEffectEvent, useRef, useState } from 'react'

const log = logger('useCardReceipts')

/** Marks cards as read once the element that takes the returned ref is on screen. */
export function useCardReceipts(cardIds: readonly string[]) {
  const [element, setRef] = useState<Element | null>(null)
  const isVisible = useOnScreen(element)
  const [markRead] = useMarkCardsReadForLoggedInUserMutation()
  const told = useRef(new Set<string>())

  const tell = useEffectEvent(async () => {
    const news = cardIds.filter((id) => !told.current.has(id))
    if (news.length === 0) return
    try {
      await markRead({ variables: { cardIds: news } })
      for (const id of news) told.current.add(id)
    } catch (error) {
      log.warn(error)
    }
  })
  useEffect(() => {
    if (isVisible) tell()
  }, [isVisible])
  return setRef
}
