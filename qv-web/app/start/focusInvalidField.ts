/** After a form is submitted, focuses the first invalid field. */
export function focusInvalidField() {
  addEventListener('submit', ({ target }) => {
    // Wait until the form has marked its invalid fields.
    setTimeout(() => (target as Element).querySelector<HTMLElement>('[aria-invalid="true"]')?.focus())
  })
}
