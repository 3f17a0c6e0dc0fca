import { getQueryParam } from 'qv-core/config/urls'
import { useLayoutEffect, useRef } from 'react'
import { type Location, useLocation, useNavigationType } from 'react-router'

/** How far down a reader was, by the visit of a page. */
const scrollPositions = new Map<string, number>()

/** What a page shows comes one after the other. */
const LOAD_TIME = 2000
const USER_EVENTS = ['wheel', 'touchstart', 'pointerdown', 'keydown'] as const

/** Holds the place while the page grows, until the reader moves himself. */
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

/** Whether there has been a page before this one. */
let hasLeft = false

/** Comments open and close beside a page, which stays what it is. */
const isSamePage = (before: Location, now: Location) => before.pathname === now.pathname && (hasComments(before) || hasComments(now))

/** A new page begins at its top; who goes back comes to where he was. Takes what scrolls, where that isn't the page itself. */
export function useScrollRestoration(getScroller: () => Element | null = page) {
  const location = useLocation()
  const { key } = location
  const before = useRef<Location>(undefined)
  const isReturn = useNavigationType() === 'POP'
  // biome-ignore lint/correctness/useExhaustiveDependencies: each visit has a key of its own
  useLayoutEffect(() => {
    const scroller = getScroller()
    if (!scroller) return
    const visit = getScroller === page ? key : `${key} inside`
    const stays = before.current !== undefined && isSamePage(before.current, location)
    before.current = location
    if (stays) scrollPositions.set(visit, scroller.scrollTop)
    const scrollPosition = isReturn ? scrollPositions.get(visit) : undefined
    // The first page stands at its top anyway, and to ask takes the layout of all of it.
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
