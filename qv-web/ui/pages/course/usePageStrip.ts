import { reducesMotion } from 'qv-core/utilities/reducesMotion'
import { useEffect, useEffectEvent, useRef, useState } from 'react'

/** How long a strip has to stand still until its page counts. */
const REST = 200

/** Pages side by side that one swipes through: `page` is where the strip stands, and is told when it came to rest elsewhere. */
export function usePageStrip(page: number, onPage: (page: number) => void) {
  const strip = useRef<HTMLDivElement>(null)
  const [shown, setShown] = useState(page)

  const rest = useEffectEvent((at: number) => {
    if (at !== page) onPage(at)
  })
  useEffect(() => {
    const element = strip.current!
    let timer: ReturnType<typeof setTimeout>
    function follow() {
      const at = Math.round(element.scrollLeft / element.clientWidth)
      setShown(at)
      clearTimeout(timer)
      timer = setTimeout(() => rest(at), REST)
    }
    element.addEventListener('scroll', follow)
    return () => {
      clearTimeout(timer)
      element.removeEventListener('scroll', follow)
    }
  }, [])

  const scrollTo = (to: number, behavior: ScrollBehavior = reducesMotion() ? 'instant' : 'smooth') =>
    strip.current?.scrollTo({ left: to * strip.current.clientWidth, behavior })
  const jump = useEffectEvent(() => scrollTo(page, 'instant'))
  // biome-ignore lint/correctness/useExhaustiveDependencies: the address moves the strip
  useEffect(() => jump(), [page])

  return { strip, shown, scrollTo }
}
