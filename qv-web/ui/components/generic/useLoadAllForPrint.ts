import { useIsPrinting } from 'qv-core/utilities/useIsPrinting'
import { useEffect } from 'react'
import { topPanel } from '../../dsc/overlay/overlayStack'
import { delayPrinting } from '../../dsc/overlay/usePrinting'
import type { ListState } from './PagedList'

/** Paper takes the whole list, not only what has been read of it. */
export function useLoadAllForPrint({ items, hasMore, isLoading, pageError, getNextPage }: ListState<unknown>) {
  const isGrowing = useIsPrinting() && hasMore && !pageError && !topPanel()
  // biome-ignore lint/correctness/useExhaustiveDependencies: each page that has come asks for the next one
  useEffect(() => {
    if (isGrowing && !isLoading) getNextPage?.()
  }, [isGrowing, isLoading, items])
  useEffect(() => (isGrowing ? delayPrinting() : undefined), [isGrowing])
}
