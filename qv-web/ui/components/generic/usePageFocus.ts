import { useEffect, useRef } from 'react'
import { useLocation } from 'react-router'
import { focusNonInteractive } from '../../dsc/overlay/focusNonInteractive'
import { countOpenOverlays } from '../../dsc/overlay/overlayStack'

/**
 * After navigation, moves the focus to the new page's heading for keyboard and screen reader users, unless the page already has the focus.
 * Within a page this happens only if the focused element has disappeared.
 */
export function usePageFocus() {
  const { pathname, search } = useLocation()
  const last = useRef({ pathname, search })
  useEffect(() => {
    const previous = last.current
    last.current = { pathname, search }
    const isFocusLost = previous.search !== search && document.activeElement === document.body
    if (previous.pathname === pathname && !isFocusLost) return
    const isCovered = () => countOpenOverlays() > 0
    if (!isCovered() && document.activeElement?.matches('main *, input, textarea, [contenteditable]')) return
    const main = document.querySelector('main')!
    if (!isCovered()) focusNonInteractive(main)
    // The heading appears when the page's data has loaded.
    const focusHeading = () => {
      if (isCovered()) return
      const heading = main.querySelector('h1')
      const isWaiting = document.activeElement === main || document.activeElement === document.body
      if (heading && isWaiting) focusNonInteractive(heading)
      if (heading || !isWaiting) observer.disconnect()
    }
    const observer = new MutationObserver(focusHeading)
    observer.observe(main, { childList: true, subtree: true })
    focusHeading()
    return () => observer.disconnect()
  }, [pathname, search])
}
