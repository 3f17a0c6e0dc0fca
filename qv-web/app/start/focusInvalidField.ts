/** Whoever sends a form comes to the first field that is wrong. */
export function focusInvalidField() {
  addEventListener('submit', ({ target }) => {
    // The form has said by then what is wrong.
    setTimeout(() => (target as Element).querySelector<HTMLElement>('[aria-invalid="true"]')?.focus())
  })
}
