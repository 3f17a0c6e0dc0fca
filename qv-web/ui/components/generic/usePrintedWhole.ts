import { useEffect, useState } from 'react'
import { topPanel } from '../../dsc/overlay/openOverlays'
import type { ListState } from './PagedList'

/** The page's lists that are still growing, each by its own function. */
const growing = new Set<unknown>()

const isPrintKey = ({ key, ctrlKey, metaKey, shiftKey, altKey }: KeyboardEvent) =>
  key.toLowerCase() === 'p' && (ctrlKey || metaKey) && !shiftKey && !altKey

/** Who prints by the keys gets the whole list, not only as far as he has read. The browser's own menu waits for nobody. */
export function usePrintedWhole({ items, hasMore, isLoading, pageError, getNextPage }: ListState<unknown>) {
  const [isPrinting, setIsPrinting] = useState(false)
  const isGrowing = isPrinting && hasMore && !pageError

  useEffect(() => {
    if (!hasMore) return
    function growFirst(event: KeyboardEvent) {
      if (!isPrintKey(event) || topPanel()) return
      event.preventDefault()
      growing.add(setIsPrinting)
      setIsPrinting(true)
    }
    addEventListener('keydown', growFirst)
    return () => removeEventListener('keydown', growFirst)
  }, [hasMore])
  // Whoever leaves the page doesn't print the next one.
  useEffect(() => () => void growing.delete(setIsPrinting), [])

  // biome-ignore lint/correctness/useExhaustiveDependencies: each page that has come asks for the next one
  useEffect(() => {
    if (isGrowing && !isLoading) getNextPage?.()
  }, [isGrowing, isLoading, items])

  useEffect(() => {
    if (!isPrinting || isGrowing) return
    setIsPrinting(false)
    growing.delete(setIsPrinting)
    // The list draws itself anew for it, which it can't while this runs.
    if (growing.size === 0) setTimeout(() => print())
  }, [isPrinting, isGrowing])
}
