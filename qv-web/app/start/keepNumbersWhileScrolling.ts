/** Keeps Chrome from changing a focused number field, such as the number of tickets, when the user scrolls over it. */
export function keepNumbersWhileScrolling() {
  const leaveField = ({ target }: Event) => target instanceof HTMLInputElement && target.type === 'number' && target.blur()
  document.addEventListener('wheel', leaveField, { passive: true })
}
