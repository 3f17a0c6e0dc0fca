/** The longest pause between the clicks of a double click, in ms. */
const MAX_PAUSE = 350

const CONTROLS = 'a, button, input, label'
const REPEATABLE = '[data-repeatable], [contenteditable="true"], input:not([type="checkbox"]), select, textarea'

/**
 * Many people double-click everything, especially children and older people. So the second click of a double click presses nothing: neither
 * the same control again, nor what the first click has put in its place. Text fields aren't affected. Mark controls that are meant to be
 * pressed several times in a row, such as "+" or the arrows of a gallery, with `data-repeatable`.
 */
export function ignoreDoubleClicks() {
  let lastClickTime = 0
  /** Where the control was that was pressed first. A tap outside belongs to a neighbouring control. */
  let area: DOMRect | undefined
  let isMouse = true
  let isRepeated = false

  function recognizeRepeatedPress({ target, pointerType, timeStamp, clientX: x, clientY: y }: PointerEvent) {
    const isInArea = area && x >= area.left && x <= area.right && y >= area.top && y <= area.bottom
    isRepeated = Boolean(isInArea) && timeStamp - lastClickTime < MAX_PAUSE
    if (!isRepeated) area = (target as Element).closest(CONTROLS)?.getBoundingClientRect()
    isMouse = pointerType === 'mouse'
  }

  function ignoreRepeatedClick(event: MouseEvent) {
    // Clicks by keyboard have no `detail`, and those by scripts aren't trusted.
    if (!event.isTrusted || event.detail === 0) return
    if (event.type === 'click') lastClickTime = event.timeStamp
    // Browsers count the clicks of a mouse in `detail`, but not all count taps.
    if (!isRepeated || (isMouse && event.detail === 1) || (event.target as Element).closest(REPEATABLE)) return
    event.preventDefault()
    event.stopImmediatePropagation()
  }

  document.addEventListener('pointerdown', recognizeRepeatedPress, true)
  // Also `mousedown`, which would take the focus from what has just opened.
  document.addEventListener('mousedown', ignoreRepeatedClick, true)
  document.addEventListener('click', ignoreRepeatedClick, true)
}
