import { useEffect, useRef } from 'react'
import { useLocation } from 'react-router'
import { focusToRead } from '../../dsc/overlay/focusToRead'
import { countOpenOverlays } from '../../dsc/overlay/openOverlays'

/**
 * Whoever goes on by keyboard, or listens, begins at the heading of a new page, unless the focus is in the page already. So he
 * does within a page when what had the focus has gone with the last step.
 */
export function usePageStart() {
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
    if (!isCovered()) focusToRead(main)
    // The heading comes with what the page is about.
    const follow = () => {
      if (isCovered()) return
      const heading = main.querySelector('h1')
      const isWaiting = document.activeElement === main || document.activeElement === document.body
      if (heading && isWaiting) focusToRead(heading)
      if (heading || !isWaiting) observer.disconnect()
    }
    const observer = new MutationObserver(follow)
    observer.observe(main, { childList: true, subtree: true })
    follow()
    return () => observer.disconnect()
  }, [pathname, search])
}
