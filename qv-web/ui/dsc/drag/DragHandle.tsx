import { type KeyboardEvent, type PointerEvent, useEffect, useRef, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { GripIcon } from '../icons'
import './DragHandle.css'

interface DragHandleProps {
  /** The name of the row's item. */
  name?: string | null
  onPointerDown(event: PointerEvent): void
  onKeyDown(event: KeyboardEvent): void
}

/** The drag handle of a row that uses `useDragRow`. */
export function DragHandle({ name, onKeyDown, ...handlers }: DragHandleProps) {
  const { t } = useTranslation()
  const label = t('common:imports.qvWeb.ui.dsc.drag.DragHandle.label', {
    defaultValue: 'Move {{name}}: drag it, or use the arrow keys',
    name: name ?? '',
  })
  const { handle, wasMovedByKey, position } = usePositionInList()
  const moveByKey = (event: KeyboardEvent) => {
    wasMovedByKey.current = true
    onKeyDown(event)
  }
  const leave = () => {
    wasMovedByKey.current = false
  }
  return (
    <>
      <button ref={handle} type="button" className="drag-handle" aria-label={label} {...handlers} onKeyDown={moveByKey} onBlur={leave}>
        <GripIcon size={18} />
      </button>
      <output className="out-of-sight">
        {position && t('common:imports.qvWeb.ui.dsc.drag.DragHandle.place', { defaultValue: '{{number}} of {{count}}', ...position })}
      </output>
    </>
  )
}

/** The row's new position after a move by keyboard, for screen readers. */
function usePositionInList() {
  const handle = useRef<HTMLButtonElement>(null)
  const wasMovedByKey = useRef(false)
  const [position, setPosition] = useState<{ number: number; count: number }>()
  useEffect(() => {
    const row = handle.current?.closest('li')
    if (!wasMovedByKey.current || !row) return
    const rows = [...row.parentElement!.children]
    const number = rows.indexOf(row) + 1
    setPosition((before) => (before?.number === number ? before : { number, count: rows.length }))
  })
  return { handle, wasMovedByKey, position }
}
