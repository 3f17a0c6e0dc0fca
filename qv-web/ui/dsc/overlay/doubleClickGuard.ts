/** Some people double-click everything, especially children. The second tap comes within this time, in ms, and distance, in px. */
const MAX_DELAY = 400
const MAX_DISTANCE = 24

const CONTROLS = 'a, button, input, label, select, summary, textarea, [role], [tabindex]'

/** The control that a click at this element presses. A click on a label also causes one on its field. */
function controlAt(target: EventTarget | null): Element | null {
  const control = target instanceof Element ? target.closest(CONTROLS) : null
  return control instanceof HTMLLabelElement ? (control.control ?? control) : control
}

let last = { x: 0, y: 0, time: 0, control: null as Element | null }
let hasOverlayChanged = false

/** Call this when an overlay has opened or closed: the second half of a double click was meant for the previous content. */
export function guardDoubleClick() {
  hasOverlayChanged = true
}

/** Browsers count the clicks of a mouse in `detail`, but not all count taps. */
const isSecondClick = ({ clientX: x, clientY: y, timeStamp: time, detail }: MouseEvent) =>
  detail > 1 ||
  (matchMedia('(pointer: coarse)').matches && time - last.time < MAX_DELAY && Math.hypot(x - last.x, y - last.y) < MAX_DISTANCE)

/**
 * Ignores the second click if the first has changed the page, and another control is now under the pointer. Only clicks by hand count: those
 * by keyboard have no `detail`, and those by scripts aren't trusted.
 */
function suppressDoubleClick(event: MouseEvent) {
  if (!event.isTrusted || event.detail === 0) return
  const control = controlAt(event.target)
  const hasChanged = hasOverlayChanged || (last.control !== null && control !== last.control)
  const isMeantForPrevious = hasChanged && isSecondClick(event)
  if (isMeantForPrevious) {
    event.preventDefault()
    event.stopImmediatePropagation()
  }
  if (event.type !== 'click') return
  const { clientX: x, clientY: y, timeStamp: time } = event
  last = { x, y, time, control }
  hasOverlayChanged &&= isMeantForPrevious
}

// Also `mousedown`, which would take the focus from what has just opened.
for (const type of ['mousedown', 'click'] as const) globalThis.document?.addEventListener(type, suppressDoubleClick, true)
