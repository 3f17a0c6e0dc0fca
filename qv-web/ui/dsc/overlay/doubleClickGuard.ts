/** Some people double-click everything, especially children. The second click comes within this time, in ms, and distance, in px. */
const MAX_DELAY = 400
const MAX_DISTANCE = 24

let last = { x: 0, y: 0, time: 0 }
let hasChanged = false

/** Call this when an overlay has opened or closed: the second half of a double click was meant for the previous content. */
export function guardDoubleClick() {
  hasChanged = true
}

/**
 * Ignores the second click, which would close or press the new content. Only clicks by hand count: those by keyboard have no `detail`, and
 * those by scripts aren't trusted.
 */
function suppressDoubleClick(event: MouseEvent) {
  const { clientX: x, clientY: y, timeStamp: time, detail, isTrusted } = event
  const isByHand = isTrusted && detail > 0
  const isSecondClick = hasChanged && isByHand && time - last.time < MAX_DELAY && Math.hypot(x - last.x, y - last.y) < MAX_DISTANCE
  if (isSecondClick) {
    event.preventDefault()
    event.stopImmediatePropagation()
  }
  if (event.type !== 'click') return
  last = { x, y, time }
  hasChanged &&= isSecondClick
}

// Also `mousedown`, which would take the focus from what has just opened.
for (const type of ['mousedown', 'click'] as const) globalThis.document?.addEventListener(type, suppressDoubleClick, true)
