import { useEffect, useEffectEvent, useMemo, useRef } from 'react'
import { trapBackButton } from './backButton'
import { focusNonInteractive } from './focusNonInteractive'
import { openOverlay, topPanel } from './overlayStack'

/**
 * For everything that covers the page. While it is open, the panel with the returned ref traps the focus, Escape and the back button call
 * `close`, and the page behind doesn't scroll. Afterwards the focus returns to where it was. The panel needs `tabIndex={-1}` and a role. If
 * it has no label, it is named after its heading, its opener or the page.
 */
export function useOverlay<Panel extends HTMLElement = HTMLDivElement>(open: boolean, close: () => void) {
  const panel = useRef<Panel>(null)
  const onClose = useEffectEvent(close)
  // Read while rendering, because an input in the panel may take the focus before any effect runs.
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

/** The heading may load later than the panel, and change with each step of a form. */
function keepLabelled(panel: HTMLElement, opener: Element | null) {
  const isNamed = panel.ariaLabel || panel.hasAttribute('aria-labelledby')
  const openerName = opener?.matches('a, button') && (opener.ariaLabel || opener.textContent?.trim())
  const isArriving = !panel.textContent
  const follow = () => {
    const heading = headingOf(panel)
    const title = panel.querySelector<HTMLInputElement>('header input')
    const subject = !title?.closest('[role="search"]') && title?.value
    if (!isNamed) panel.ariaLabel = heading?.textContent || subject || openerName || document.title
    // The focused element has disappeared with the previous step, or it was the empty panel. Continue at the top of the new content.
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

/** Headings of fields don't count. */
const headingOf = (panel: HTMLElement) =>
  [...panel.querySelectorAll<HTMLElement>('h1, h2, h3, h4')].find((each) => !each.closest('[role="group"]') && each.textContent)
