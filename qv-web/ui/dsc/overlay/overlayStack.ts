import { focusNonInteractive } from './focusNonInteractive'

interface Overlay {
  panel: HTMLElement
  /** The element that had the focus before, and gets it back. */
  opener: Element | null
  close: () => void
}

const overlays: Overlay[] = []

export const countOpenOverlays = () => overlays.length

export const topPanel = () => overlays.at(-1)?.panel

export const closeTopOverlay = () => overlays.at(-1)?.close()

/** Traps the focus in the panel and keeps the page behind it from scrolling, until the returned function is called. */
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
    // A click beside the panel focuses the backdrop, which is a dead end for the keyboard.
    if (focused === document.body || focused?.matches('[aria-hidden="true"]') || overlay.panel.contains(focused))
      restoreFocus(overlay.opener)
  }
}

/** Focuses the opener. If it has disappeared with its page or menu, focuses the overlay below or the page's heading. */
function restoreFocus(opener: Element | null) {
  if (opener instanceof HTMLElement && opener.isConnected && opener !== document.body) opener.focus({ preventScroll: true })
  if (opener === document.body || document.activeElement !== opener)
    focusNonInteractive(topPanel() ?? document.querySelector('main h1') ?? document.querySelector('main'))
}

function handleKey(event: KeyboardEvent) {
  if (event.defaultPrevented || event.isComposing) return
  if (event.key === 'Escape') {
    event.preventDefault()
    closeTopOverlay()
  }
  if (event.key === 'Tab') trapFocus(event, overlays.at(-1)!)
}

const focusable = 'a[href], button, input, select, textarea, iframe, audio[controls], video[controls], [contenteditable="true"], [tabindex]'

const isVisible = (element: HTMLElement) => element.getClientRects().length > 0 && getComputedStyle(element).visibility === 'visible'

/** The focus trap: Tab moves from the panel's last focusable element to the first, and Shift+Tab back. */
function trapFocus(event: KeyboardEvent, { panel, opener }: Overlay) {
  // Editable text is focusable although its `tabIndex` doesn't say so.
  const isFocusable = (element: HTMLElement) => element.tabIndex >= 0 || (element.isContentEditable && !element.hasAttribute('tabindex'))
  const elements = [...panel.querySelectorAll<HTMLElement>(focusable)].filter(
    (element) => isFocusable(element) && !element.matches(':disabled, [inert] *') && isVisible(element),
  )
  const [first, last] = event.shiftKey ? [elements.at(-1), elements[0]] : [elements[0], elements.at(-1)]
  const focused = document.activeElement
  const isOutside = focused === document.body || focused === opener
  const isLeaving = focused === last || isOutside || (focused === panel && (event.shiftKey || !first))
  if (!isLeaving) return
  event.preventDefault()
  ;(first ?? panel).focus()
}
