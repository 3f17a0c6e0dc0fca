import { useEffect, useEffectEvent, useRef } from 'react'

const THRESHOLDS = Array.from({ length: 11 }, (_, index) => index / 10)
/** Wait until the page has scrolled to its initial chapter, in ms. */
const START_DELAY = 1000

/** The top sentinel is as high as the list. When most of it is visible, the start of the chapter is at the top. */
const hasStarted = ({ intersectionRatio }: IntersectionObserverEntry) => intersectionRatio > 0.8

/** When the user scrolls up to the end of a chapter, its bottom sentinel appears at the top edge of the list, partly cut off. */
const isScrollingBack = ({ intersectionRatio, boundingClientRect: { top, height }, rootBounds }: IntersectionObserverEntry) =>
  intersectionRatio > 0.3 && (top - (rootBounds?.top ?? 0)) / height < -0.1

/** For pages with several chapters: calls `onRead` when the user scrolls to this one, from above or below. */
export function useChapterSentinels(onRead: () => void) {
  const topSentinel = useRef<HTMLDivElement>(null)
  const bottomSentinel = useRef<HTMLDivElement>(null)
  const reportRead = useEffectEvent(onRead)

  useEffect(() => {
    const observer = new IntersectionObserver(
      (entries) => {
        if (entries.some((entry) => (entry.target === topSentinel.current ? hasStarted(entry) : isScrollingBack(entry)))) reportRead()
      },
      { root: (topSentinel.current ?? bottomSentinel.current)?.closest('.list-container'), threshold: THRESHOLDS },
    )
    const timer = setTimeout(() => {
      for (const { current } of [topSentinel, bottomSentinel]) if (current) observer.observe(current)
    }, START_DELAY)
    return () => {
      clearTimeout(timer)
      observer.disconnect()
    }
  }, [])
  return { topSentinel, bottomSentinel }
}
