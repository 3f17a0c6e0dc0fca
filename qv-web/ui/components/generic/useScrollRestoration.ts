import { getQueryParam } from 'qv-core/config/urls'
import { useLayoutEffect, useRef } from 'react'
import { type Location, useLocation, useNavigationType } from 'react-router'

/** Scroll positions in px, by history entry. */
const scrollPositions = new Map<string, number>()

/** How long a page may keep growing while its content loads, in ms. */
const LOAD_TIME = 2000
const SCROLL_INPUTS = ['wheel', 'touchstart', 'pointerdown', 'keydown'] as const

/** Keeps the scroll position while the page grows, until the user scrolls. */
function holdPosition(scroller: Element, top: number) {
  const start = performance.now()
  let frame = 0
  const stop = () => {
    cancelAnimationFrame(frame)
    frame = 0
    for (const event of SCROLL_INPUTS) removeEventListener(event, stop, true)
  }
  const restore = () => {
    if (Math.abs(scroller.scrollTop - top) > 1) scroller.scrollTop = top
    if (performance.now() - start > LOAD_TIME) stop()
    else frame = requestAnimationFrame(restore)
  }
  for (const event of SCROLL_INPUTS) addEventListener(event, stop, { capture: true, passive: true })
  restore()
  return { stop, isHolding: () => frame !== 0 }
}

const page = () => document.scrollingElement

const hasComments = ({ search }: Location) => getQueryParam('showComments', search) !== null

/** False until the first page has been shown. */
let hasNavigated = false

/** Opening or closing comments changes the URL, but the page beside them stays the same. */
const isSamePage = (previous: Location, current: Location) =>
  previous.pathname === current.pathname && (hasComments(previous) || hasComments(current))

/**
 * Scrolls new pages to the top, and restores the position when the user goes back. `getScroller` returns the scrolling element, if it isn't
 * the page.
 */
export function useScrollRestoration(getScroller: () => Element | null = page) {
  const location = useLocation()
  const { key } = location
  const previousLocation = useRef<Location>(undefined)
  const isHistoryNavigation = useNavigationType() === 'POP'
  // biome-ignore lint/correctness/useExhaustiveDependencies: each history entry has its own key
  useLayoutEffect(() => {
    const scroller = getScroller()
    if (!scroller) return
    const positionKey = getScroller === page ? key : `${key} inside`
    const isSame = previousLocation.current !== undefined && isSamePage(previousLocation.current, location)
    previousLocation.current = location
    if (isSame) scrollPositions.set(positionKey, scroller.scrollTop)
    const scrollPosition = isHistoryNavigation ? scrollPositions.get(positionKey) : undefined
    // The first page is at the top anyway, and scrolling would force a layout of the whole page.
    if (!scrollPosition && !isSame && hasNavigated) scroller.scrollTo(0, 0)
    hasNavigated = true
    const holding = scrollPosition ? holdPosition(scroller, scrollPosition) : undefined

    const target = getScroller === page ? document : scroller
    const savePosition = () => {
      if (!holding?.isHolding()) scrollPositions.set(positionKey, scroller.scrollTop)
    }
    target.addEventListener('scroll', savePosition, { passive: true })
    return () => {
      holding?.stop()
      target.removeEventListener('scroll', savePosition)
    }
  }, [key])
}
