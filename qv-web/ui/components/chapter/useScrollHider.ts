import { type UIEvent, useRef, useState } from 'react'

interface Scroll {
  top: number
  height: number
}

/** Whether the user scrolls down. If the height has changed, the distance to the end is compared instead. */
export const isGoingDown = (previous: Scroll, { top, height }: Scroll) =>
  height === previous.height ? top > previous.top : height - top > previous.height - previous.top

const NEAR_TOP = 150

/** Hides an element while a list is scrolled down, and shows it when scrolling up or near the top. */
export function useScrollHider(throttleTime = 700) {
  const [isHidden, setIsHidden] = useState(false)
  const last = useRef<{ scroll?: Scroll; updatedAt: number }>({ updatedAt: 0 })

  function onScroll({ currentTarget: list }: UIEvent) {
    const scroll = { top: list.scrollTop, height: list.scrollHeight }
    const { scroll: previous = { top: 0, height: scroll.height }, updatedAt } = last.current
    last.current.scroll = scroll
    if (scroll.top < NEAR_TOP) return setIsHidden(false)
    if (Date.now() < updatedAt + throttleTime) return
    last.current.updatedAt = Date.now()
    // After a jump, the element would cover the content that the user jumped to.
    const isJump = Math.abs(scroll.top - previous.top) > list.clientHeight / 2
    setIsHidden(isJump || isGoingDown(previous, scroll))
  }
  return { isHidden, onScroll }
}
