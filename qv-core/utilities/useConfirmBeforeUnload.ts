import { useEffect, useEffectEvent } from 'react'

let isLeaving = false
// The back-forward cache may restore the page.
globalThis.window?.addEventListener('pageshow', ({ persisted }) => {
  if (persisted) isLeaving = false
})

/** Whether the page is about to be replaced by another one. */
export const isLeavingPage = () => isLeaving

/** Leaves or reloads the page without asking about unsaved changes. */
export function leavePage(leave: () => void) {
  isLeaving = true
  leave()
}

/** Makes the browser ask before the page is left while there are unsaved changes. */
export function useConfirmBeforeUnload(isUnsaved: () => boolean) {
  const ask = useEffectEvent((event: BeforeUnloadEvent) => !isLeaving && isUnsaved() && event.preventDefault())
  useEffect(() => {
    const listener = (event: BeforeUnloadEvent) => void ask(event)
    window.addEventListener('beforeunload', listener)
    return () => window.removeEventListener('beforeunload', listener)
  }, [])
}
