import { useEffect, useEffectEvent, useRef } from 'react'

const THRESHOLDS = Array.from({ length: 11 }, (_, index) => index / 10)
/** A page that opens further down has to get there first. */
const START_DELAY = 1000

/** The box at the top of a chapter is as high as the list: it nearly fills it when the chapter begins. */
const isBegun = ({ intersectionRatio }: IntersectionObserverEntry) => intersectionRatio > 0.8

/** The one at its end leaves the list at the top. */
const isComingBack = ({ intersectionRatio, boundingClientRect: { top, height }, rootBounds }: IntersectionObserverEntry) =>
  intersectionRatio > 0.3 && (top - (rootBounds?.top ?? 0)) / height < -0.1

/** Tells when a chapter comes into view among others, from above or from below. */
export function useChapterSentinels(onRead: () => void) {
  const topSentinel = useRef<HTMLDivElement>(null)
  const bottomSentinel = useRef<HTMLDivElement>(null)
  const read = useEffectEvent(onRead)

  useEffect(() => {
    const observer = new IntersectionObserver(
      (entries) => {
        if (entries.some((entry) => (entry.target === topSentinel.current ? isBegun(entry) : isComingBack(entry)))) read()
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
