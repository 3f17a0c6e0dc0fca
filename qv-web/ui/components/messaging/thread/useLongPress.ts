import { useTimeout } from 'qv-core/utilities/timers'
import { type PointerEvent, type TouchEvent, useRef } from 'react'

const DELAY = 500
/** A finger is never quite still. */
const MOVE_TOLERANCE = 8

/** For an element that does something when it is held down. Scrolling and selecting text are no such thing. */
export function useLongPress(onLongPress: () => void) {
  const timer = useTimeout(DELAY)
  const isDone = useRef(false)
  const start = useRef({ x: 0, y: 0 })
  return {
    onPointerDown(event: PointerEvent) {
      isDone.current = false
      if (!event.isPrimary || event.button !== 0) return
      start.current = { x: event.clientX, y: event.clientY }
      timer.start(() => {
        isDone.current = true
        onLongPress()
      })
    },
    onPointerMove({ clientX, clientY }: PointerEvent) {
      if (Math.hypot(clientX - start.current.x, clientY - start.current.y) > MOVE_TOLERANCE) timer.cancel()
    },
    onPointerUp: timer.cancel,
    onPointerCancel: timer.cancel,
    onPointerLeave: timer.cancel,
    /** The finger that is lifted must not press what has opened under it. */
    onTouchEnd(event: TouchEvent) {
      if (isDone.current) event.preventDefault()
    },
  }
}
