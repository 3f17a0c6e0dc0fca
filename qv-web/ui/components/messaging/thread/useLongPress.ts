import { useTimeout } from 'qv-core/utilities/timers'
import type { PointerEvent } from 'react'

const DELAY = 500
/** A finger is never quite still. */
const PLAY = 8

/** For an element that does something when it is held down. Scrolling and selecting text are no such thing. */
export function useLongPress(onLongPress: () => void) {
  const timer = useTimeout(DELAY)
  return {
    onPointerDown(event: PointerEvent) {
      if (event.isPrimary && event.button === 0) timer.start(onLongPress)
    },
    onPointerMove({ movementX, movementY }: PointerEvent) {
      if (Math.hypot(movementX, movementY) > PLAY) timer.cancel()
    },
    onPointerUp: timer.cancel,
    onPointerCancel: timer.cancel,
    onPointerLeave: timer.cancel,
  }
}
