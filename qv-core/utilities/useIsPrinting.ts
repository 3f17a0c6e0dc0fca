import { useSyncExternalStore } from 'react'
import { flushSync } from 'react-dom'

let isPrinting = false
const listeners = new Set<() => void>()

/** What goes on paper has to be there when the browser has told that it prints. */
function tell({ type }: Event) {
  isPrinting = type === 'beforeprint'
  flushSync(() => {
    for (const listener of listeners) listener()
  })
}

function subscribe(listener: () => void) {
  // Known already, it isn't added again.
  addEventListener('beforeprint', tell)
  addEventListener('afterprint', tell)
  listeners.add(listener)
  return () => void listeners.delete(listener)
}

/** Whether the page is being printed: for what is shown on a screen only in part. */
export const useIsPrinting = () => useSyncExternalStore(subscribe, () => isPrinting)
