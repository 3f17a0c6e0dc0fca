import { getQueryParam } from 'qv-core/config/addresses'
import { useLayoutEffect, useRef } from 'react'
import { type Location, useLocation, useNavigationType } from 'react-router'

/** How far down a reader was, by the visit of a page. */
const places = new Map<string, number>()

/** What a page shows comes one after the other. */
const ARRIVAL = 2000
const ACTS = ['wheel', 'touchstart', 'pointerdown', 'keydown'] as const

/** Holds the place while the page grows, until the reader moves himself. */
function hold(scroller: Element, top: number) {
  const start = performance.now()
  let frame = 0
  const stop = () => {
    cancelAnimationFrame(frame)
    frame = 0
    for (const act of ACTS) removeEventListener(act, stop, true)
  }
  const keep = () => {
    if (Math.abs(scroller.scrollTop - top) > 1) scroller.scrollTop = top
    if (performance.now() - start > ARRIVAL) stop()
    else frame = requestAnimationFrame(keep)
  }
  for (const act of ACTS) addEventListener(act, stop, { capture: true, passive: true })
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
export function useScrollMemory(getScroller: () => Element | null = page) {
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
    if (stays) places.set(visit, scroller.scrollTop)
    const place = isReturn ? places.get(visit) : undefined
    // The first page stands at its top anyway, and to ask takes the layout of all of it.
    if (!place && !stays && hasLeft) scroller.scrollTo(0, 0)
    hasLeft = true
    const holding = place ? hold(scroller, place) : undefined

    const target = getScroller === page ? document : scroller
    const remember = () => {
      if (!holding?.isHolding()) places.set(visit, scroller.scrollTop)
    }
    target.addEventListener('scroll', remember, { passive: true })
    return () => {
      holding?.stop()
      target.removeEventListener('scroll', remember)
    }
  }, [key])
}
