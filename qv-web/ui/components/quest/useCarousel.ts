import { scrollBehavior } from 'qv-core/utilities/prefersReducedMotion'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { getVisiblePage, scrollToPage } from '../../dsc/pager/pageStrip'
import './carousel.css'

/** Scrolling has ended when there was no scroll event for this long, in ms. */
const SCROLL_END_DELAY = 200

/**
 * Pages side by side that the user swipes through, in an element with the class "carousel". Follows `page`, and calls `onPage` when
 * scrolling has ended on another page.
 */
export function useCarousel<Strip extends HTMLElement>(page = 0, onPage?: (page: number) => void) {
  const strip = useRef<Strip>(null)
  const [shown, setShown] = useState(page)
  /** The page to which a button is scrolling smoothly. The pages in between don't count. */
  const scrollTarget = useRef<number>(undefined)

  const handleScrollEnd = useEffectEvent((element: Strip) => {
    // After two quick clicks, scrolling may have ended at the first target. Continue to the second one.
    const target = scrollTarget.current
    if (target !== undefined && target !== getVisiblePage(element)) scrollToPage(element, target, 'instant')
    scrollTarget.current = undefined
    const current = getVisiblePage(element)
    setShown(current)
    if (current !== page) onPage?.(current)
  })
  useEffect(() => {
    const element = strip.current!
    let timer: ReturnType<typeof setTimeout>
    function handleScroll() {
      if (scrollTarget.current === undefined) setShown(getVisiblePage(element))
      clearTimeout(timer)
      timer = setTimeout(() => handleScrollEnd(element), SCROLL_END_DELAY)
    }
    element.addEventListener('scroll', handleScroll)
    return () => {
      clearTimeout(timer)
      element.removeEventListener('scroll', handleScroll)
    }
  }, [])

  function scrollTo(to: number, behavior = scrollBehavior()) {
    scrollTarget.current = behavior === 'smooth' ? to : undefined
    setShown(to)
    if (strip.current) scrollToPage(strip.current, to, behavior)
    // Releasing a key cancels smooth scrolling that hasn't begun yet. No scroll event would tell that it has ended.
    if (behavior === 'smooth') strip.current?.dispatchEvent(new Event('scroll'))
  }
  const followPage = useEffectEvent(() => scrollTo(page, 'instant'))
  // biome-ignore lint/correctness/useExhaustiveDependencies: only a new `page` from outside moves the strip
  useEffect(() => followPage(), [page])

  return { strip, shown, scrollTo }
}
