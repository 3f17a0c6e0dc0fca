import { useEffect, useEffectEvent, useMemo, useRef } from 'react'
import { holdBackButton } from './backButton'
import { openOverlay } from './openOverlays'

/**
 * For everything that covers the page. While it is open, the panel with the returned ref holds the focus, Escape and the
 * back button call `close`, and the page behind doesn't scroll; afterwards the focus goes back to where it was.
 * The panel needs `tabIndex={-1}` and a role; its heading names it when nothing else does.
 */
export function useOverlay<Panel extends HTMLElement = HTMLDivElement>(open: boolean, close: () => void) {
  const panel = useRef<Panel>(null)
  const onClose = useEffectEvent(close)
  // Asked for while drawing, because an input in the panel may take the focus before any effect runs.
  const opener = useMemo(() => (open ? document.activeElement : null), [open])
  useEffect(() => {
    if (!open || !panel.current) return
    nameByHeading(panel.current)
    const leave = openOverlay({ panel: panel.current, opener, close: () => onClose() })
    holdBackButton()
    return leave
  }, [open, opener])
  return panel
}

/** The heading may come later than the panel, with a screen that is loaded on first use. */
function nameByHeading(panel: HTMLElement) {
  if (panel.ariaLabel || panel.hasAttribute('aria-labelledby')) return
  const takeName = () => {
    panel.ariaLabel = panel.querySelector('h1, h2, h3, h4')?.textContent ?? null
    return panel.ariaLabel
  }
  if (takeName()) return
  const observer = new MutationObserver(() => takeName() && observer.disconnect())
  observer.observe(panel, { childList: true, subtree: true })
}
