import { scrollBehavior } from 'qv-core/utilities/prefersReducedMotion'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import './carousel.css'

/** Scrolling has ended when there was no scroll event for this long, in ms. */
const SCROLL_END_DELAY = 200

const pageAt = ({ scrollLeft, clientWidth }: HTMLElement) => Math.round(scrollLeft / clientWidth)

/**
 * Pages side by side that the user swipes through, in an element with the class "carousel". Follows `page`, and calls `onPage` when
 * scrolling has ended on another page.
 */
export function useCarousel<Strip extends HTMLElement>(page = 0, onPage?: (page: number) => void) {
  const strip = useRef<Strip>(null)
  const [shown, setShown] = useState(page)
  /** The page to which a button is scrolling. The pages in between don't count. */
  const heading = useRef<number>(undefined)

  const rest = useEffectEvent((element: Strip) => {
    // Scrolling has ended at the target of an earlier click, but a later click leads further.
    const goal = heading.current
    if (goal !== undefined && goal !== pageAt(element)) element.scrollTo({ left: goal * element.clientWidth, behavior: 'instant' })
    heading.current = undefined
    const at = pageAt(element)
    setShown(at)
    if (at !== page) onPage?.(at)
  })
  useEffect(() => {
    const element = strip.current!
    let timer: ReturnType<typeof setTimeout>
    function follow() {
      if (heading.current === undefined) setShown(pageAt(element))
      clearTimeout(timer)
      timer = setTimeout(() => rest(element), SCROLL_END_DELAY)
    }
    element.addEventListener('scroll', follow)
    return () => {
      clearTimeout(timer)
      element.removeEventListener('scroll', follow)
    }
  }, [])

  function scrollTo(to: number, behavior = scrollBehavior()) {
    heading.current = to
    setShown(to)
    strip.current?.scrollTo({ left: to * strip.current.clientWidth, behavior })
  }
  const jump = useEffectEvent(() => scrollTo(page, 'instant'))
  // biome-ignore lint/correctness/useExhaustiveDependencies: only a new `page` from outside moves the strip
  useEffect(() => jump(), [page])

  return { strip, shown, scrollTo }
}
