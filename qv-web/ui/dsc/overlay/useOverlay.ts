import { useEffect, useEffectEvent, useMemo, useRef } from 'react'
import { trapBackButton } from './backButton'
import { focusNonInteractive } from './focusNonInteractive'
import { openOverlay, topPanel } from './overlayStack'

/**
 * For everything that covers the page. While it is open, the panel with the returned ref holds the focus, Escape and the
 * back button call `close`, and the page behind doesn't scroll; afterwards the focus goes back to where it was.
 * The panel needs `tabIndex={-1}` and a role; its heading names it when nothing else does, or what has opened it, or the page.
 */
export function useOverlay<Panel extends HTMLElement = HTMLDivElement>(open: boolean, close: () => void) {
  const panel = useRef<Panel>(null)
  const onClose = useEffectEvent(close)
  // Asked for while drawing, because an input in the panel may take the focus before any effect runs.
  const opener = useMemo(() => (open ? document.activeElement : null), [open])
  useEffect(() => {
    if (!open || !panel.current) return
    const leave = openOverlay({ panel: panel.current, opener, close: () => onClose() })
    const stopNaming = keepLabelled(panel.current, opener)
    trapBackButton()
    return () => {
      stopNaming()
      leave()
    }
  }, [open, opener])
  return panel
}

/** The heading may come later than the panel, with a screen that is loaded on first use, and change with each step of a form. */
function keepLabelled(panel: HTMLElement, opener: Element | null) {
  const isNamed = panel.ariaLabel || panel.hasAttribute('aria-labelledby')
  const openerName = opener?.matches('a, button') && (opener.ariaLabel || opener.textContent?.trim())
  const isArriving = !panel.textContent
  const follow = () => {
    const heading = headingOf(panel)
    const title = panel.querySelector<HTMLInputElement>('header input')
    const subject = !title?.closest('[role="search"]') && title?.value
    if (!isNamed) panel.ariaLabel = heading?.textContent || subject || openerName || document.title
    // What had the focus has gone with the step before, or was the panel with nothing in it: what has come is read from its beginning.
    const isUnread = document.activeElement === document.body || (isArriving && heading && document.activeElement === panel)
    if (isUnread && topPanel() === panel) focusNonInteractive(heading ?? panel)
  }
  follow()
  const observer = new MutationObserver(follow)
  observer.observe(panel, { childList: true, subtree: true })
  return () => {
    observer.disconnect()
    if (!isNamed) panel.ariaLabel = null
  }
}

/** Not that of a field. */
const headingOf = (panel: HTMLElement) =>
  [...panel.querySelectorAll<HTMLElement>('h1, h2, h3, h4')].find((each) => !each.closest('[role="group"]') && each.textContent)
