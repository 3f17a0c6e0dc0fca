import { getQueryParam } from 'qv-core/config/urls'
import { useLayoutEffect, useRef } from 'react'
import { type Location, useLocation, useNavigationType } from 'react-router'

/** Scroll positions in px, by history entry. */
const scrollPositions = new Map<string, number>()

/** How long a page may keep growing while its content loads, in ms. */
const LOAD_TIME = 2000
const USER_EVENTS = ['wheel', 'touchstart', 'pointerdown', 'keydown'] as const

/** Keeps the scroll position while the page grows, until the user scrolls. */
function holdPosition(scroller: Element, top: number) {
  const start = performance.now()
  let frame = 0
  const stop = () => {
    cancelAnimationFrame(frame)
    frame = 0
    for (const act of USER_EVENTS) removeEventListener(act, stop, true)
  }
  const keep = () => {
    if (Math.abs(scroller.scrollTop - top) > 1) scroller.scrollTop = top
    if (performance.now() - start > LOAD_TIME) stop()
    else frame = requestAnimationFrame(keep)
  }
  for (const act of USER_EVENTS) addEventListener(act, stop, { capture: true, passive: true })
  keep()
  return { stop, isHolding: () => frame !== 0 }
}

const page = () => document.scrollingElement

const hasComments = ({ search }: Location) => getQueryParam('showComments', search) !== null

/** Whether the user has navigated since the first page. */
let hasLeft = false

/** Opening or closing comments changes the URL, but the page beside them stays the same. */
const isSamePage = (before: Location, now: Location) => before.pathname === now.pathname && (hasComments(before) || hasComments(now))

/**
 * Scrolls new pages to the top, and restores the position when the user goes back. `getScroller` returns the scrolling element, if it isn't
 * the page.
 */
export function useScrollRestoration(getScroller: () => Element | null = page) {
  const location = useLocation()
  const { key } = location
  const before = useRef<Location>(undefined)
  const isReturn = useNavigationType() === 'POP'
  // biome-ignore lint/correctness/useExhaustiveDependencies: each history entry has its own key
  useLayoutEffect(() => {
    const scroller = getScroller()
    if (!scroller) return
    const visit = getScroller === page ? key : `${key} inside`
    const stays = before.current !== undefined && isSamePage(before.current, location)
    before.current = location
    if (stays) scrollPositions.set(visit, scroller.scrollTop)
    const scrollPosition = isReturn ? scrollPositions.get(visit) : undefined
    // The first page is at the top anyway, and scrolling would force a layout of the whole page.
    if (!scrollPosition && !stays && hasLeft) scroller.scrollTo(0, 0)
    hasLeft = true
    const holding = scrollPosition ? holdPosition(scroller, scrollPosition) : undefined

    const target = getScroller === page ? document : scroller
    const remember = () => {
      if (!holding?.isHolding()) scrollPositions.set(visit, scroller.scrollTop)
    }
    target.addEventListener('scroll', remember, { passive: true })
    return () => {
      holding?.stop()
      target.removeEventListener('scroll', remember)
    }
  }, [key])
}
