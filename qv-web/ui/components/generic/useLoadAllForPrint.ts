import { useIsPrinting } from 'qv-core/utilities/useIsPrinting'
import { useEffect } from 'react'
import { topPanel } from '../../dsc/overlay/overlayStack'
import { delayPrinting } from '../../dsc/overlay/usePrinting'
import type { ListState } from './PagedList'

/** Loads all remaining pages of a list before it is printed. */
export function useLoadAllForPrint({ items, hasMore, isLoading, pageError, getNextPage }: ListState<unknown>) {
  // While a dialog is open, only the dialog is printed.
  const isGrowing = useIsPrinting() && hasMore && !pageError && !topPanel()
  // biome-ignore lint/correctness/useExhaustiveDependencies: each loaded page triggers the next one
  useEffect(() => {
    if (isGrowing && !isLoading) getNextPage?.()
  }, [isGrowing, isLoading, items])
  useEffect(() => (isGrowing ? delayPrinting() : undefined), [isGrowing])
}
