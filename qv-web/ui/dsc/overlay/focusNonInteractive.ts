/** Focuses an element that is read, not pressed, such as a heading. */
export function focusNonInteractive(element: HTMLElement | null) {
  if (!element) return
  element.tabIndex = -1
  element.focus({ preventScroll: true })
}
