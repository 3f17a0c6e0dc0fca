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
  const told = useRef(new Set<string>())

  const tell = useEffectEvent(async () => {
    const news = cardIds.filter((id) => !told.current.has(id))
    if (news.length === 0) return
    for (const id of news) told.current.add(id)
    try {
      await markRead({ variables: { cardIds: news } })
    } catch (error) {
      log.warn(error)
      for (const id of news) told.current.delete(id)
    }
  })
  const ids = cardIds.join()
  // biome-ignore lint/correctness/useExhaustiveDependencies: cards can be added while the element is visible
  useEffect(() => {
    if (isVisible) tell()
  }, [isVisible, ids])
  return setRef
}
