/** Focuses an element, even if it isn't interactive, such as a heading. */
export function focusNonInteractive(element: HTMLElement | null) {
  if (!element) return
  if (element.tabIndex < 0) element.tabIndex = -1
  element.focus({ preventScroll: true })
}
