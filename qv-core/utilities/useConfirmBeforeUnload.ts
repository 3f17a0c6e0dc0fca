import { useEffect, useEffectEvent } from 'react'

let shouldAsk = true

/** Leaves or reloads the page without asking about unsaved changes. */
export function leavePage(leave: () => void) {
  shouldAsk = false
  leave()
}

/** Makes the browser ask before the page is left while there are unsaved changes. */
export function useConfirmBeforeUnload(isUnsaved: () => boolean) {
  const ask = useEffectEvent((event: BeforeUnloadEvent) => shouldAsk && isUnsaved() && event.preventDefault())
  useEffect(() => {
    const listener = (event: BeforeUnloadEvent) => void ask(event)
    window.addEventListener('beforeunload', listener)
    return () => window.removeEventListener('beforeunload', listener)
  }, [])
}
