import { useEffect, useState } from 'react'
import { topPanel } from '../../dsc/overlay/openOverlays'
import type { ListState } from './PagedList'

/** Who prints by the keys gets the whole list, not only as far as he has read. The browser's own menu waits for nobody. */
export function usePrintedWhole({ items, hasMore, isLoading, pageError, getNextPage }: ListState<unknown>) {
  const [isPrinting, setIsPrinting] = useState(false)
  const isGrowing = isPrinting && hasMore && !pageError

  useEffect(() => {
    if (!hasMore) return
    function waitForAll(event: KeyboardEvent) {
      if (event.key.toLowerCase() !== 'p' || !(event.ctrlKey || event.metaKey) || event.shiftKey || event.altKey || topPanel()) return
      event.preventDefault()
      setIsPrinting(true)
    }
    addEventListener('keydown', waitForAll)
    return () => removeEventListener('keydown', waitForAll)
  }, [hasMore])

  // biome-ignore lint/correctness/useExhaustiveDependencies: each page that has come asks for the next one
  useEffect(() => {
    if (isGrowing && !isLoading) getNextPage?.()
  }, [isGrowing, isLoading, items])

  useEffect(() => {
    if (!isPrinting || isGrowing) return
    setIsPrinting(false)
    print()
  }, [isPrinting, isGrowing])
}
