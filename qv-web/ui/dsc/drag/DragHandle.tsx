import type { KeyboardEvent, PointerEvent } from 'react'
import { useTranslation } from 'react-i18next'
import { GripIcon } from '../icons'
import './DragHandle.css'

interface DragHandleProps {
  /** What is moved. */
  name?: string | null
  onPointerDown(event: PointerEvent): void
  onKeyDown(event: KeyboardEvent): void
}

/** The grip of a row that `useDragRow` moves. */
export function DragHandle({ name, ...handlers }: DragHandleProps) {
  const { t } = useTranslation()
  const label = t('common:imports.qvWeb.ui.dsc.drag.DragHandle.label', {
    defaultValue: 'Move {{name}}: drag it, or use the arrow keys',
    name: name ?? '',
  })
  return (
    <button type="button" className="drag-handle" aria-label={label} {...handlers}>
      <GripIcon size={18} />
    </button>
  )
}
