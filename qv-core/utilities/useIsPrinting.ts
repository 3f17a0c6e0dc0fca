import { useSyncExternalStore } from 'react'
import { flushSync } from 'react-dom'

let isPrinting = false
const listeners = new Set<() => void>()

/** What goes on paper has to be there when this returns: the browser waits for nothing else. */
export function setPrinting(isBegun: boolean) {
  isPrinting = isBegun
  flushSync(() => {
    for (const listener of listeners) listener()
  })
}

function subscribe(listener: () => void) {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}

/** Whether the page is being printed: for what a screen shows only in part. */
export const useIsPrinting = () => useSyncExternalStore(subscribe, () => isPrinting)
