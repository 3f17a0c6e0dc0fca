/**
 * Ignores files that are dropped outside an upload area. The browser would open the file in place of the page, and unsaved text would be
 * lost.
 */
export function ignoreDroppedFiles() {
  function ignoreFile(event: DragEvent) {
    const { dataTransfer, target } = event
    const isForField = target instanceof HTMLInputElement && target.type === 'file'
    if (event.defaultPrevented || isForField || !dataTransfer?.types.includes('Files')) return
    event.preventDefault()
    dataTransfer.dropEffect = 'none'
  }
  addEventListener('dragover', ignoreFile)
  addEventListener('drop', ignoreFile)
}
