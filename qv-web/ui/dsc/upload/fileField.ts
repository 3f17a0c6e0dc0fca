/** A field for files that nobody sees: its dialog is opened with `openFileDialog`. */
export function createFileField(accept: string | readonly string[], onChoose: (files: File[]) => void) {
  const field = Object.assign(document.createElement('input'), { type: 'file', hidden: true, accept: [accept].flat().join() })
  field.onchange = () => {
    const files = [...(field.files ?? [])]
    // Choosing the same file again is a change too.
    field.value = ''
    field.remove()
    if (files.length > 0) onChoose(files)
  }
  field.oncancel = () => field.remove()
  return field
}

/** The field stands on the page meanwhile: Safari clears away one that doesn't, and what is chosen then never comes. */
export function openFileDialog(field: HTMLInputElement) {
  document.body.append(field)
  field.click()
}
