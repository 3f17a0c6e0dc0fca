import { scrollBehavior } from 'qv-core/utilities/prefersReducedMotion'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import './carousel.css'

/** How long a strip has to stand still until its page counts. */
const SCROLL_END_DELAY = 200

const pageAt = ({ scrollLeft, clientWidth }: HTMLElement) => Math.round(scrollLeft / clientWidth)

/** Pages side by side that one swipes through, in an element with the class "carousel". It follows `page`, and tells when it came to rest on another one. */
export function useCarousel<Strip extends HTMLElement>(page = 0, onPage?: (page: number) => void) {
  const strip = useRef<Strip>(null)
  const [shown, setShown] = useState(page)
  /** Where a button has sent the strip: on the way there the pages between don't count. */
  const heading = useRef<number>(undefined)

  const rest = useEffectEvent((element: Strip) => {
    // It has come to where a button sent it before, while another one sends it on.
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
  // biome-ignore lint/correctness/useExhaustiveDependencies: whoever owns the page moves the strip
  useEffect(() => jump(), [page])

  return { strip, shown, scrollTo }
}
