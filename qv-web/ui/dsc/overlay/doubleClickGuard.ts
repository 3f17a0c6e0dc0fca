/** Some people double-click everything, especially children. The second click comes within this time, in ms, and distance, in px. */
const MAX_DELAY = 500
const MAX_DISTANCE = 24
/** Children also tap three or four times. Further taps come within this time of the ignored one, in ms. */
const MAX_REPEAT_DELAY = 350

const CONTROLS = 'a, button, input, label, select, summary, textarea, [role], [tabindex]'

/** The control that a click at this element presses. A click on a label also causes one on its field. */
function controlAt(target: EventTarget | null): Element | null {
  const control = target instanceof Element ? target.closest(CONTROLS) : null
  return control instanceof HTMLLabelElement ? (control.control ?? control) : control
}

/** The buttons with the same name, such as "Delete" in every row of a list. */
function buttonsLike(control: Element | null): Element[] {
  const nameOf = (each: Element) => each.ariaLabel ?? each.textContent
  return control ? [...document.querySelectorAll('button')].filter((each) => nameOf(each) === nameOf(control)) : []
}

/** The last click that wasn't ignored. */
let last = { x: 0, y: 0, time: 0, control: null as Element | null, alike: [] as Element[] }
let ignoredAt = 0
let hasOverlayChanged = false
/** The device that was used last: "mouse", "touch" or "pen". */
let pointerType = 'mouse'

/** Call this when an overlay has opened or closed: the second half of a double click was meant for the previous content. */
export function guardDoubleClick() {
  hasOverlayChanged = true
}

/**
 * Whether another control is now at the position of the last click. The position of the current click isn't reliable: on a phone, taps on
 * two neighbouring buttons can be as close together as a double tap.
 */
const isLastControlReplaced = () => controlAt(document.elementFromPoint(last.x, last.y)) !== last.control

/** Whether the last click removed a row. In a list whose rows are keyed by index, React reuses the pressed button for the next row. */
const isRowRemoved = () => last.alike.some((button) => !button.isConnected)

/** Whether this click would undo the last one, such as a like or an opened menu. */
const isOnSameToggle = ({ target }: MouseEvent) =>
  last.control?.matches('[aria-pressed], [aria-expanded]') && controlAt(target) === last.control

/** Browsers count the clicks of a mouse in `detail`, but not all count taps. */
const isRepeatedClick = ({ clientX: x, clientY: y, timeStamp: time, detail }: MouseEvent) =>
  (time - last.time < MAX_DELAY || time - ignoredAt < MAX_REPEAT_DELAY) &&
  (detail > 1 || (pointerType !== 'mouse' && Math.hypot(x - last.x, y - last.y) < MAX_DISTANCE))

/**
 * Ignores the second click of a double click if the first has opened or closed an overlay, has put another control in its place, has
 * removed a row of a list, or has pressed a toggle. Only clicks by hand count: those by keyboard have no `detail`, and those by scripts
 * aren't trusted.
 */
function suppressDoubleClick(event: MouseEvent) {
  if (!event.isTrusted || event.detail === 0) return
  const { clientX: x, clientY: y, timeStamp: time } = event
  if (isRepeatedClick(event) && (hasOverlayChanged || isLastControlReplaced() || isRowRemoved() || isOnSameToggle(event))) {
    event.preventDefault()
    event.stopImmediatePropagation()
    ignoredAt = time
  } else if (event.type === 'click') {
    const control = controlAt(event.target)
    last = { x, y, time, control, alike: buttonsLike(control) }
    hasOverlayChanged = false
  }
}

function rememberPointer(event: PointerEvent) {
  pointerType = event.pointerType
}

globalThis.document?.addEventListener('pointerdown', rememberPointer, true)
// Also `mousedown`, which would take the focus from what has just opened.
for (const type of ['mousedown', 'click'] as const) globalThis.document?.addEventListener(type, suppressDoubleClick, true)
