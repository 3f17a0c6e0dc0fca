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
  const { grip, isFollowed, place } = usePositionInList()
  const moveByKey = (event: KeyboardEvent) => {
    isFollowed.current = true
    onKeyDown(event)
  }
  const leave = () => {
    isFollowed.current = false
  }
  return (
    <>
      <button ref={grip} type="button" className="drag-handle" aria-label={label} {...handlers} onKeyDown={moveByKey} onBlur={leave}>
        <GripIcon size={18} />
      </button>
      <output className="out-of-sight">
        {place && t('common:imports.qvWeb.ui.dsc.drag.DragHandle.place', { defaultValue: '{{number}} of {{count}}', ...place })}
      </output>
    </>
  )
}

/** The row's new position after a move by keyboard, for screen readers. */
function usePositionInList() {
  const grip = useRef<HTMLButtonElement>(null)
  const isFollowed = useRef(false)
  const [position, setPosition] = useState<{ number: number; count: number }>()
  useEffect(() => {
    const row = grip.current?.closest('li')
    if (!isFollowed.current || !row) return
    const rows = [...row.parentElement!.children]
    const number = rows.indexOf(row) + 1
    setPosition((before) => (before?.number === number ? before : { number, count: rows.length }))
  })
  return { grip, isFollowed, place: position }
}
