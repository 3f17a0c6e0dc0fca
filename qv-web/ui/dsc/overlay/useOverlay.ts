import { useEffect, useEffectEvent, useMemo, useRef } from 'react'
import { trapBackButton } from './backButton'
import { focusNonInteractive } from './focusNonInteractive'
import { openOverlay, topPanel } from './overlayStack'

/**
 * For everything that covers the page. While it is open, the panel with the returned ref is a focus trap, Escape and the back button call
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
    const closeOverlay = openOverlay({ panel: panel.current, opener, close: () => onClose() })
    const stopLabelUpdates = updateLabel(panel.current, opener)
    trapBackButton()
    return () => {
      stopLabelUpdates()
      closeOverlay()
    }
  }, [open, opener])
  return panel
}

/** Names the panel after its heading, which may load later than the panel and change with each step of a form. */
function updateLabel(panel: HTMLElement, opener: Element | null) {
  const isNamed = panel.ariaLabel || panel.hasAttribute('aria-labelledby')
  const openerName = opener?.matches('a, button') && (opener.ariaLabel || opener.textContent?.trim())
  const wasEmpty = !panel.textContent
  const update = (changes: MutationRecord[] = []) => {
    const heading = headingOf(panel)
    const title = panel.querySelector<HTMLInputElement>('header input')
    const subject = !title?.closest('[role="search"]') && title?.value
    if (!isNamed) panel.ariaLabel = heading?.textContent || subject || openerName || document.title
    // The focused element was in the previous step, or the panel was still empty. Focus the top of the new content.
    const isFocusLost = () => document.activeElement === document.body || (wasEmpty && heading && document.activeElement === panel)
    if (!isFocusLost() || topPanel() !== panel) return
    const next = findRemainingRow(changes) ?? heading ?? panel
    // Wait, because a field that shows an error on blur changes the panel just before the next field gets the focus.
    setTimeout(() => isFocusLost() && focusNonInteractive(next))
  }
  update()
  const observer = new MutationObserver(update)
  observer.observe(panel, { childList: true, subtree: true })
  return () => {
    observer.disconnect()
    if (!isNamed) panel.ariaLabel = null
  }
}

/**
 * If a row of a list has been removed, the next row or the one before it. Rows have the same tag and class. Paragraphs in an editor aren't
 * rows: the editor replaces a paragraph that was given the focus, so the focus would be lost and moved again in an endless loop.
 */
function findRemainingRow(changes: MutationRecord[]) {
  const kindOf = (node: Node | null) => node instanceof HTMLElement && !node.isContentEditable && `${node.tagName} ${node.className}`
  for (const { removedNodes, nextSibling, previousSibling } of changes) {
    const kind = removedNodes.length > 0 && kindOf(removedNodes[0])
    const row = [nextSibling, previousSibling].find((each) => kind && each?.isConnected && kindOf(each) === kind)
    if (row) return row as HTMLElement
  }
}

/** The panel's title: its first heading that isn't the label of a group of fields. */
const headingOf = (panel: HTMLElement) =>
  [...panel.querySelectorAll<HTMLElement>('h1, h2, h3, h4')].find((each) => !each.closest('[role="group"]') && each.textContent)
