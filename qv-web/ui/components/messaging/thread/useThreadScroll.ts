import { scrollBehavior } from 'qv-core/utilities/prefersReducedMotion'
import { type RefObject, useEffect, useLayoutEffect, useRef, useState } from 'react'

/** So near to the end somebody still reads what comes. */
const END_TOLERANCE = 40

/** Browsers keep what is on screen in its place themselves, except at the beginning of a list, where a wheel may just be taking it. */
const hasScrollAnchoring = ({ scrollTop, clientHeight }: HTMLElement) => scrollTop > clientHeight && CSS.supports('overflow-anchor', 'auto')

const sizeOf = ({ scrollHeight, clientHeight }: HTMLElement) => `${scrollHeight} ${clientHeight}`

/** Opens the list at its end and stays there as it grows. Whoever reads further up isn't moved by what comes above or below. */
export function useThreadScroll() {
  const list = useRef<HTMLDivElement>(null)
  const isAtEnd = useRef(true)
  const measured = useRef('')
  const [isAtThreadBottom, setIsAtThreadBottom] = useState(true)

  useEffect(() => {
    const scroller = list.current!
    const observer = new ResizeObserver(() => {
      if (isAtEnd.current) scroller.scrollTop = scroller.scrollHeight
      measured.current = sizeOf(scroller)
    })
    observer.observe(scroller)
    observer.observe(scroller.firstElementChild!)
    return () => observer.disconnect()
  }, [])

  function followScroll() {
    const { scrollTop, scrollHeight, clientHeight } = list.current!
    // A message or the phone's keyboard has moved the list, not the reader: it is about to be followed.
    if (isAtEnd.current && measured.current !== sizeOf(list.current!)) return
    isAtEnd.current = scrollHeight - clientHeight - scrollTop < END_TOLERANCE
    setIsAtThreadBottom(isAtEnd.current)
  }
  return {
    list,
    isAtThreadBottom,
    followScroll,
    scrollToBottomOfThread: () => list.current?.scrollTo({ top: list.current.scrollHeight, behavior: scrollBehavior() }),
  }
}

/** Older messages push down what was the oldest: the list follows, so that it stays on screen. */
export function useKeptScrollPosition(list: RefObject<HTMLElement | null>, oldestId: string | undefined) {
  const height = useRef(0)
  // biome-ignore lint/correctness/useExhaustiveDependencies: only older messages come above
  useLayoutEffect(() => {
    const scroller = list.current!
    if (!height.current || hasScrollAnchoring(scroller)) return
    // Ends the movement of a wheel or a finger, which would go on to where the list began before.
    scroller.style.overflowY = 'hidden'
    scroller.scrollTop += scroller.scrollHeight - height.current
    scroller.style.overflowY = ''
  }, [oldestId])
  useLayoutEffect(() => {
    height.current = list.current!.scrollHeight
  })
}
