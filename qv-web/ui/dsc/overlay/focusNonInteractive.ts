/** Gives the focus to something that is read, not pressed. */
export function focusNonInteractive(element: HTMLElement | null) {
  if (!element) return
  element.tabIndex = -1
  element.focus({ preventScroll: true })
}
