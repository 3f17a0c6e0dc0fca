import { useEffect, useEffectEvent } from 'react'

let isAsked = true

/** Leaves or reloads the page by itself: no question could keep the person here. */
export function leavePage(leave: () => void) {
  isAsked = false
  leave()
}

/** Has the browser ask before it leaves the page, as long as something there would be gone. */
export function useConfirmBeforeUnload(isUnsaved: () => boolean) {
  const ask = useEffectEvent((event: BeforeUnloadEvent) => isAsked && isUnsaved() && event.preventDefault())
  useEffect(() => {
    const hear = (event: BeforeUnloadEvent) => void ask(event)
    window.addEventListener('beforeunload', hear)
    return () => window.removeEventListener('beforeunload', hear)
  }, [])
}
