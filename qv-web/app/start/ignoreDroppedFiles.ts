/** A file that is dropped beside its place must not replace the page, with all that is written there. */
export function ignoreDroppedFiles() {
  function keep(event: DragEvent) {
    const { dataTransfer, target } = event
    const isForField = target instanceof HTMLInputElement && target.type === 'file'
    if (event.defaultPrevented || isForField || !dataTransfer?.types.includes('Files')) return
    event.preventDefault()
    dataTransfer.dropEffect = 'none'
  }
  addEventListener('dragover', keep)
  addEventListener('drop', keep)
}
