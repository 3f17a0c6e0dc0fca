import { useEffect, useEffectEvent } from 'react'

let isAsked = true

/** Leaves or reloads the page without asking about unsaved changes. */
export function leavePage(leave: () => void) {
  isAsked = false
  leave()
}

/** Makes the browser ask before the page is left while there are unsaved changes. */
export function useConfirmBeforeUnload(isUnsaved: () => boolean) {
  const ask = useEffectEvent((event: BeforeUnloadEvent) => isAsked && isUnsaved() && event.preventDefault())
  useEffect(() => {
    const hear = (event: BeforeUnloadEvent) => void ask(event)
    window.addEventListener('beforeunload', hear)
    return () => window.removeEventListener('beforeunload', hear)
  }, [])
}
