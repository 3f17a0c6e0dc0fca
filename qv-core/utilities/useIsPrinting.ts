import { useSyncExternalStore } from 'react'
import { flushSync } from 'react-dom'

let isPrinting = false
const listeners = new Set<() => void>()

/** Renders synchronously, because the browser prints what is there when the event handler returns. */
export function setPrinting(isNowPrinting: boolean) {
  isPrinting = isNowPrinting
  flushSync(() => {
    for (const listener of listeners) listener()
  })
}

function subscribe(listener: () => void) {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}

/** Whether the page is being printed, for components that show only part of their content on screen. */
export const useIsPrinting = () => useSyncExternalStore(subscribe, () => isPrinting)
