import { type ReactNode, useState } from 'react'
import { moveFocus } from '../../dsc/menu/moveFocus'
import { ErrorBoundary } from '../generic/ErrorBoundary'
import '../../dsc/style/tabStrip.css'
import './EditScreenTabs.css'

export interface EditScreenTab {
  id: string
  label: string
  render(): ReactNode
}

interface EditScreenTabsProps {
  /** The tab that is open at first. */
  defaultTab: string
  tabs: EditScreenTab[]
  /** Stands below each of them. */
  end?: ReactNode
}

/** Once it has been opened a tab stays as it was left. */
export function EditScreenTabs({ defaultTab, tabs, end }: EditScreenTabsProps) {
  const [selected, setSelected] = useState(defaultTab)
  const [opened, setOpened] = useState([defaultTab])

  function open(id: string) {
    setSelected(id)
    if (!opened.includes(id)) setOpened([...opened, id])
  }
  return (
    <>
      <ErrorBoundary>
        <div
          role="tablist"
          className="edit-screen-tabs tab-strip"
          onKeyDown={(event) => moveFocus(event, [...event.currentTarget.querySelectorAll<HTMLElement>('button')])}
        >
          {tabs.map(({ id, label }) => (
            <button key={id} type="button" role="tab" aria-selected={id === selected} onClick={() => open(id)}>
              {label}
            </button>
          ))}
        </div>
      </ErrorBoundary>
      {tabs
        .filter(({ id }) => opened.includes(id))
        .map(({ id, label, render }) => (
          <div key={id} role="tabpanel" aria-label={label} hidden={id !== selected} className="edit-screen-content">
            <ErrorBoundary>{render()}</ErrorBoundary>
            {end}
          </div>
        ))}
    </>
  )
}
