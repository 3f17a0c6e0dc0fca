import { type RefObject, useEffect, useEffectEvent } from 'react'
import { closeTopOverlay, countOpenOverlays, topPanel } from './overlayStack'

/**
 * The browser's back button closes the top overlay. For that every open overlay stands on a history entry of its own,
 * a copy of the page's entry. An overlay that is closed in another way leaves its entry behind, because taking it back
 * would race with a navigation that follows; a step onto such an entry goes on to where the person wanted to go.
 */
interface OverlayEntry {
  page: string
  depth: number
}

const overlayEntryOf = (state: unknown) => (state as { overlay?: OverlayEntry } | null)?.overlay

let current = overlayEntryOf(globalThis.history?.state)

/** To be called after an overlay has opened. */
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

/** The forms of several pages on which somebody has gone on. */
const forms = new Map<HTMLElement, () => void>()

/** Within a form the back button leads to the page before, as long as there is a way. */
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
  // The router has nothing to do: the page stays.
  if (withinPage) event.stopImmediatePropagation()
  const forward = withinPage && current!.depth > before.depth
  if (countOpenOverlays() > 0 && !forward) goBackInTop()
  else if (withinPage) history.go(forward ? 1 : -1)
}

// Capturing, so that it comes before the router.
globalThis.addEventListener?.('popstate', handleStep, true)
