import { type RefObject, useLayoutEffect } from 'react'
import { keepPositioned } from './keepPositioned'
import { positionFloating } from './positionFloating'

interface Floating {
  anchor: RefObject<HTMLElement | null>
  layer: RefObject<HTMLElement | null>
  isOpen: boolean
  along: number
  away: number
  sameWidth?: boolean
}

/** Keeps an open popup beside its anchor when the page scrolls, the window changes or the popup grows. */
export function useFloating({ anchor, layer, isOpen, along, away, sameWidth }: Floating) {
  useLayoutEffect(() => {
    const element = layer.current
    if (!isOpen || !element || !anchor.current) return

    function updatePosition() {
      if (!anchor.current || !element) return
      const box = anchor.current.getBoundingClientRect()
      if (sameWidth) element.style.minWidth = `${box.width}px`
      const size = { width: element.offsetWidth, height: element.offsetHeight }
      const { left, top } = positionFloating(box, size, { width: innerWidth, height: innerHeight }, { along, away })
      element.style.left = `${left}px`
      element.style.top = `${top}px`
    }

    const stop = keepPositioned(updatePosition)
    const growth = new ResizeObserver(updatePosition)
    growth.observe(element)
    return () => {
      growth.disconnect()
      stop()
    }
  }, [anchor, layer, isOpen, along, away, sameWidth])
}
