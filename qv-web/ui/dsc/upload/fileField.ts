/** An invisible file input. Open its dialog with `openFileDialog`. */
export function createFileField(accept: string | readonly string[], onChoose: (files: File[]) => void) {
  const field = Object.assign(document.createElement('input'), { type: 'file', hidden: true, accept: [accept].flat().join() })
  field.onchange = () => {
    const files = [...(field.files ?? [])]
    // Without this, selecting the same file again would fire no event.
    field.value = ''
    field.remove()
    if (files.length > 0) onChoose(files)
  }
  field.oncancel = () => field.remove()
  return field
}

/** The input stays in the document while its dialog is open. Otherwise Safari may discard it, and the selected files never arrive. */
export function openFileDialog(field: HTMLInputElement) {
  document.body.append(field)
  field.click()
}
