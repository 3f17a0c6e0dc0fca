/** Children press twice, and so does who has learned it elsewhere; the next press comes within this time, in the same place. */
const MAX_DELAY = 400
const MAX_DISTANCE = 24

let last = { x: 0, y: 0, time: 0 }
let hasChanged = false

/** To be called when something has come over the page or left it: a second press was still meant for what had been there. */
export function guardDoubleClick() {
  hasChanged = true
}

/** Otherwise it would close what has just opened, or press what lies there by now. Keys press without `detail`, scripts not by hand. */
function suppressDoubleClick(event: MouseEvent) {
  const { clientX: x, clientY: y, timeStamp: time, detail, isTrusted } = event
  const isByHand = isTrusted && detail > 0
  const isSecond = hasChanged && isByHand && time - last.time < MAX_DELAY && Math.hypot(x - last.x, y - last.y) < MAX_DISTANCE
  if (isSecond) {
    event.preventDefault()
    event.stopImmediatePropagation()
  }
  if (event.type !== 'click') return
  last = { x, y, time }
  hasChanged &&= isSecond
}

// Without its click the press would still take the focus from what has opened.
for (const type of ['mousedown', 'click'] as const) globalThis.document?.addEventListener(type, suppressDoubleClick, true)
