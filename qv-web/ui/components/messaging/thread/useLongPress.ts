import { useTimeout } from 'qv-core/utilities/timers'
import { type PointerEvent, type TouchEvent, useRef } from 'react'

const DELAY = 500
/** How far a finger may move during a long press, in px. */
const MOVE_TOLERANCE = 8

/** Event handlers for an element that reacts to a long press. Scrolling or selecting text cancels it. */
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
    /** Keeps the lifted finger from clicking the menu that has just opened below it. */
    onTouchEnd(event: TouchEvent) {
      if (isDone.current) event.preventDefault()
    },
  }
}
