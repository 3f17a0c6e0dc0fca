import { useEffect, useRef } from 'react'
import { useLocation } from 'react-router'
import { focusNonInteractive } from '../../dsc/overlay/focusNonInteractive'
import { countOpenOverlays } from '../../dsc/overlay/overlayStack'

/**
 * Whoever goes on by keyboard, or listens, begins at the heading of a new page, unless the focus is in the page already. So he
 * does within a page when what had the focus has gone with the last step.
 */
export function usePageFocus() {
  const { pathname, search } = useLocation()
  const last = useRef({ pathname, search })
  useEffect(() => {
    const before = last.current
    last.current = { pathname, search }
    const isLost = before.search !== search && document.activeElement === document.body
    if (before.pathname === pathname && !isLost) return
    const isCovered = () => countOpenOverlays() > 0
    if (!isCovered() && document.activeElement?.matches('main *, input, textarea, [contenteditable]')) return
    const main = document.querySelector('main')!
    if (!isCovered()) focusNonInteractive(main)
    // The heading comes with what the page is about.
    const follow = () => {
      if (isCovered()) return
      const heading = main.querySelector('h1')
      const isWaiting = document.activeElement === main || document.activeElement === document.body
      if (heading && isWaiting) focusNonInteractive(heading)
      if (heading || !isWaiting) observer.disconnect()
    }
    const observer = new MutationObserver(follow)
    observer.observe(main, { childList: true, subtree: true })
    follow()
    return () => observer.disconnect()
  }, [pathname, search])
}
