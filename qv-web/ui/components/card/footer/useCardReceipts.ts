import { useMarkCardsReadForLoggedInUserMutation } from 'qv-core/graphql/card/generated/mutations'
import { logger } from 'qv-core/services/logger'
import { useOnScreen } from 'qv-core/utilities/useInfiniteScrollQuery'
import { useEffect, useEffectEvent, useRef, useState } from 'react'

const log = logger('useCardReceipts')

/** Marks cards as read once the element with the returned ref is visible. */
export function useCardReceipts(cardIds: readonly string[]) {
  const [element, setRef] = useState<Element | null>(null)
  const isVisible = useOnScreen(element)
  const [markRead] = useMarkCardsReadForLoggedInUserMutation({ refetchQueries: ['GroupFreshCount'] })
  const sentIds = useRef(new Set<string>())

  const markNewCards = useEffectEvent(async () => {
    const newIds = cardIds.filter((id) => !sentIds.current.has(id))
    if (newIds.length === 0) return
    for (const id of newIds) sentIds.current.add(id)
    try {
      await markRead({ variables: { cardIds: newIds } })
    } catch (error) {
      log.warn(error)
      for (const id of newIds) sentIds.current.delete(id)
    }
  })
  const ids = cardIds.join()
  // biome-ignore lint/correctness/useExhaustiveDependencies: cards can be added while the element is visible
  useEffect(() => {
    if (isVisible) markNewCards()
  }, [isVisible, ids])
  return setRef
}
