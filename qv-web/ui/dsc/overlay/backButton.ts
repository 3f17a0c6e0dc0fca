import { type RefObject, useEffect, useEffectEvent } from 'react'
import { closeTopOverlay, countOpenOverlays, topPanel } from './overlayStack'

/**
 * Makes the browser's back button close the top overlay. For this, every open overlay has its own history entry, a copy of the page's. An
 * overlay that is closed in another way leaves its entry behind, because removing it could interfere with a navigation that follows. When
 * the user later reaches such an entry, it is skipped.
 */
interface OverlayEntry {
  page: string
  depth: number
}

const overlayEntryOf = (state: unknown) => (state as { overlay?: OverlayEntry } | null)?.overlay

let current = overlayEntryOf(globalThis.history?.state)

/** Call this after an overlay has opened. */
export function trapBackButton() {
  current = overlayEntryOf(history.state)
  if (!current) {
    current = { page: `${Date.now()}-${Math.random()}`, depth: 0 }
    history.replaceState({ ...history.state, overlay: current }, '')
  }
  while (current.depth < countOpenOverlays()) {
    current = { ...current, depth: current.depth + 1 }
    history.pushState({ ...history.state, overlay: current }, '')
  }
}

/** Forms with several steps that aren't at their first step. */
const forms = new Map<HTMLElement, () => void>()

/** Within a form the back button leads to the previous step, if there is one. */
export function useBackStep(form: RefObject<HTMLElement | null>, goBack: (() => void) | undefined) {
  const goBackOneStep = useEffectEvent(() => goBack?.())
  const canGoBack = goBack !== undefined
  useEffect(() => {
    const element = form.current
    if (!element || !canGoBack) return
    forms.set(element, () => goBackOneStep())
    return () => void forms.delete(element)
  }, [form, canGoBack])
}

function goBackInTop() {
  const [, goBack] = [...forms].find(([form]) => topPanel()?.contains(form)) ?? []
  if (!goBack) return closeTopOverlay()
  goBack()
  trapBackButton()
}

function handlePopState(event: PopStateEvent) {
  const before = current
  current = overlayEntryOf(event.state)
  const isSamePage = before && current && before.page === current.page && before.depth !== current.depth
  // The page stays, so the router must not react.
  if (isSamePage) event.stopImmediatePropagation()
  const isForward = isSamePage && current!.depth > before.depth
  if (countOpenOverlays() > 0 && !isForward) goBackInTop()
  else if (isSamePage) history.go(isForward ? 1 : -1)
}

// In the capture phase, to run before the router's listener.
globalThis.addEventListener?.('popstate', handlePopState, true)
