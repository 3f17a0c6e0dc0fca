import { type DragEvent, type ReactNode, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { UploadIcon } from '../icons'
import './DragAndDrop.css'

interface DragAndDropProps {
  handleDrop(files: File[]): void
  children?: ReactNode
}

function stopEvent(event: DragEvent) {
  event.preventDefault()
  event.stopPropagation()
}

export function DragAndDrop({ handleDrop, children }: DragAndDropProps) {
  const { t } = useTranslation()
  // Entering an inner element is reported before leaving the outer one, so both are counted.
  const [entered, setEntered] = useState(0)

  function drop(event: DragEvent) {
    stopEvent(event)
    setEntered(0)
    const files = [...event.dataTransfer.files]
    if (files.length > 0) handleDrop(files)
  }

  return (
    <div
      role="group"
      className="drag-and-drop"
      onDragEnter={(event) => {
        stopEvent(event)
        setEntered((count) => count + 1)
      }}
      onDragLeave={(event) => {
        stopEvent(event)
        setEntered((count) => Math.max(0, count - 1))
      }}
      onDragOver={stopEvent}
      onDrop={drop}
    >
      {entered > 0 && (
        <div className="drag-and-drop-overlay">
          <UploadIcon size={28} />
          {t('common:imports.qvWeb.ui.components.generic.dragAndDrop.drop_here', 'Drop it here')} :)
        </div>
      )}
      {children}
    </div>
  )
}
