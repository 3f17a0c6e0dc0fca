import { useState } from 'react'
import type { DesignSection } from '../design/DesignPage'
import { Specimen, Specimens } from '../design/Specimen'
import { DragHandle } from './DragHandle'
import { useDragRow } from './useDragRow'

function Row({ name, insertBefore }: { name: string; insertBefore(dragged: string): void }) {
  const { row, state, handle } = useDragRow<string, HTMLLIElement>(name, insertBefore)
  const look = state === 'target' ? { boxShadow: '0 -2px var(--primary)' } : {}
  return (
    <li ref={row} style={{ display: 'flex', alignItems: 'center', ...look }}>
      <DragHandle name={name} {...handle} />
      {name}
    </li>
  )
}

function Rows() {
  const [names, setNames] = useState(['Bread', 'Soup', 'Cake'])
  const moveBefore = (next: string) => (dragged: string) => {
    const others = names.filter((name) => name !== dragged)
    setNames(others.toSpliced(others.indexOf(next), 0, dragged))
  }
  return (
    <Specimens title="Rows that people put in order: by mouse, by touch, or with the arrow keys on the grip">
      <Specimen name="useDragRow, DragHandle">
        <ul>
          {names.map((name) => (
            <Row key={name} name={name} insertBefore={moveBefore(name)} />
          ))}
        </ul>
      </Specimen>
    </Specimens>
  )
}

export default { title: 'Order', component: Rows } satisfies DesignSection
