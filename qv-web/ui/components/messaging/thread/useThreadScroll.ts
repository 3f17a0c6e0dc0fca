import { scrollBehavior } from 'qv-core/utilities/prefersReducedMotion'
import { type RefObject, useEffect, useLayoutEffect, useRef, useState } from 'react'

/** The list follows new messages if it is scrolled closer to its end than this, in px. */
const END_TOLERANCE = 40

/**
 * Whether the browser keeps the visible messages in place when others are added above. Browsers don't do so at the very start of a list.
 * Near the start we don't rely on it either, because the user may get there at any moment.
 */
const hasScrollAnchoring = ({ scrollTop, clientHeight }: HTMLElement) => scrollTop > clientHeight && CSS.supports('overflow-anchor', 'auto')

const sizeOf = ({ scrollHeight, clientHeight }: HTMLElement) => `${scrollHeight} ${clientHeight}`

/** Opens the list at its end and follows new messages. When the user has scrolled up, the visible messages stay in place. */
export function useThreadScroll() {
  const list = useRef<HTMLDivElement>(null)
  const isAtEnd = useRef(true)
  const measuredSize = useRef('')
  const [isAtThreadBottom, setIsAtThreadBottom] = useState(true)

  useEffect(() => {
    const scroller = list.current!
    const observer = new ResizeObserver(() => {
      if (isAtEnd.current) scroller.scrollTop = scroller.scrollHeight
      measuredSize.current = sizeOf(scroller)
    })
    observer.observe(scroller)
    observer.observe(scroller.firstElementChild!)
    return () => observer.disconnect()
  }, [])

  function followScroll() {
    const { scrollTop, scrollHeight, clientHeight } = list.current!
    // A new message or the on-screen keyboard has moved the list, not the user. The observer is about to scroll to the end.
    if (isAtEnd.current && measuredSize.current !== sizeOf(list.current!)) return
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

/** Keeps the visible messages in place when older ones are added above. */
export function useKeptScrollPosition(list: RefObject<HTMLElement | null>, oldestId: string | undefined) {
  const height = useRef(0)
  // biome-ignore lint/correctness/useExhaustiveDependencies: only older messages are added above
  useLayoutEffect(() => {
    const scroller = list.current!
    if (!height.current || hasScrollAnchoring(scroller)) return
    // Stops momentum scrolling, which would continue from the old position.
    scroller.style.overflowY = 'hidden'
    scroller.scrollTop += scroller.scrollHeight - height.current
    scroller.style.overflowY = ''
  }, [oldestId])
  useLayoutEffect(() => {
    height.current = list.current!.scrollHeight
  })
}
