interface Overlay {
  panel: HTMLElement
  /** What had the focus before; it gets it back. */
  opener: Element | null
  close: () => void
}

const overlays: Overlay[] = []

export const countOpenOverlays = () => overlays.length

export const isTopOverlay = (panel: HTMLElement) => overlays.at(-1)?.panel === panel

export const closeTopOverlay = () => overlays.at(-1)?.close()

/** Holds the keyboard in the panel and the page behind it still, until the returned function is called. */
export function openOverlay(overlay: Overlay) {
  if (overlays.length === 0) {
    document.addEventListener('keydown', handleKey)
    const { classList, clientWidth } = document.documentElement
    classList.toggle('had-scrollbar', window.innerWidth > clientWidth)
    classList.add('overlay-open')
  }
  overlays.push(overlay)
  if (!overlay.panel.contains(document.activeElement)) overlay.panel.focus({ preventScroll: true })

  return () => {
    overlays.splice(overlays.indexOf(overlay), 1)
    for (const other of overlays) {
      if (overlay.panel.contains(other.opener)) other.opener = overlay.opener
    }
    if (overlays.length === 0) {
      document.removeEventListener('keydown', handleKey)
      document.documentElement.classList.remove('overlay-open', 'had-scrollbar')
    }
    const focused = document.activeElement
    if (focused === document.body || overlay.panel.contains(focused)) giveFocus(overlay.opener)
  }
}

function handleKey(event: KeyboardEvent) {
  if (event.defaultPrevented || event.isComposing) return
  if (event.key === 'Escape') {
    event.preventDefault()
    closeTopOverlay()
  }
  if (event.key === 'Tab') holdFocus(event, overlays.at(-1)!.panel)
}

const focusable = 'a[href], button, input, select, textarea, iframe, audio[controls], video[controls], [contenteditable="true"], [tabindex]'

/** From the panel's last stop on to its first, and back. */
function holdFocus(event: KeyboardEvent, panel: HTMLElement) {
  // A text that can be edited is a stop without saying so in `tabIndex`.
  const isStop = (element: HTMLElement) => element.tabIndex >= 0 || (element.isContentEditable && !element.hasAttribute('tabindex'))
  const stops = [...panel.querySelectorAll<HTMLElement>(focusable)].filter(
    (element) => isStop(element) && !element.matches(':disabled, [inert] *') && element.checkVisibility({ visibilityProperty: true }),
  )
  const [first, last] = event.shiftKey ? [stops.at(-1), stops[0]] : [stops[0], stops.at(-1)]
  const focused = document.activeElement
  const leaving = focused === last || focused === document.body || (focused === panel && (event.shiftKey || !first))
  if (!leaving) return
  event.preventDefault()
  giveFocus(first ?? panel)
}

function giveFocus(element: Element | null) {
  if (element instanceof HTMLElement) element.focus({ preventScroll: true })
}
