import { type RefObject, useEffect, useEffectEvent } from 'react'
import { closeTopOverlay, countOpenOverlays, topPanel } from './overlayStack'

/**
 * Makes the browser's back button close the top overlay. For this, every open overlay has its own history entry, a copy of the page's. An
 * overlay that is closed in another way leaves its entry behind, because removing it would race with a navigation that follows. When the
 * user reaches such an entry later, it is skipped in the direction they were going.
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
  const step = useEffectEvent(() => goBack?.())
  const canGoBack = goBack !== undefined
  useEffect(() => {
    const element = form.current
    if (!element || !canGoBack) return
    forms.set(element, () => step())
    return () => void forms.delete(element)
  }, [form, canGoBack])
}

function goBackInTop() {
  const [, goBack] = [...forms].find(([form]) => topPanel()?.contains(form)) ?? []
  if (!goBack) return closeTopOverlay()
  goBack()
  trapBackButton()
}

function handleStep(event: PopStateEvent) {
  const before = current
  current = overlayEntryOf(event.state)
  const withinPage = before && current && before.page === current.page && before.depth !== current.depth
  // The page stays, so the router must not react.
  if (withinPage) event.stopImmediatePropagation()
  const forward = withinPage && current!.depth > before.depth
  if (countOpenOverlays() > 0 && !forward) goBackInTop()
  else if (withinPage) history.go(forward ? 1 : -1)
}

// In the capture phase, to run before the router's listener.
globalThis.addEventListener?.('popstate', handleStep, true)
