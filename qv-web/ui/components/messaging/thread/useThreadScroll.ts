import { type RefObject, useLayoutEffect, useRef, useState } from 'react'

/** So near to the end somebody still reads what comes. */
const NEAR = 40

/**
 * The list is laid out from its end: it opens at the newest message and stays there, and what is added above leaves
 * everything in its place. Its position is 0 at the end and negative above.
 */
export function useThreadScroll() {
  const list = useRef<HTMLDivElement>(null)
  const [isAtThreadBottom, setIsAtThreadBottom] = useState(true)
  return {
    list,
    isAtThreadBottom,
    followScroll: () => setIsAtThreadBottom(list.current!.scrollTop > -NEAR),
    scrollToBottomOfThread: () => list.current?.scrollTo({ top: 0, behavior: 'smooth' }),
  }
}

/** Where an element stands in the list, whatever is on screen. */
const placeIn = (list: HTMLElement, element: Element) =>
  element.getBoundingClientRect().bottom - list.getBoundingClientRect().bottom + list.scrollTop

/** Whoever reads further up isn't moved by what is added below. */
export function useStillPosition(list: RefObject<HTMLElement | null>, entries: readonly unknown[]) {
  const newest = useRef<{ element: Element; place: number }>(undefined)
  // biome-ignore lint/correctness/useExhaustiveDependencies: only messages move each other
  useLayoutEffect(() => {
    const scroller = list.current!
    const before = newest.current
    if (before?.element.isConnected && scroller.scrollTop <= -NEAR) scroller.scrollTop += placeIn(scroller, before.element) - before.place
    const element = scroller.querySelector('.message-list > :last-child > :last-child')
    newest.current = element ? { element, place: placeIn(scroller, element) } : undefined
  }, [entries])
}
