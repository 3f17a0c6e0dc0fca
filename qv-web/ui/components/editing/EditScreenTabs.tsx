import { type ReactNode, useState } from 'react'
import { moveFocus } from '../../dsc/menu/moveFocus'
import { ErrorBoundary } from '../generic/ErrorBoundary'
import '../../dsc/style/tabStrip.css'
import './EditScreenTabs.css'
import { useIsDraftRestored } from './FormDraft'

export interface EditScreenTab {
  id: string
  label: string
  render(): ReactNode
}

interface EditScreenTabsProps {
  defaultTab: string
  tabs: EditScreenTab[]
  /** Shown below every tab. */
  end?: ReactNode
  /** Disables all fields while they are being saved, if changes made meanwhile would be lost. */
  inert?: boolean
}

/** A tab is mounted when it is first opened, and then stays mounted to keep its state. */
export function EditScreenTabs({ defaultTab, tabs, end, inert }: EditScreenTabsProps) {
  const [chosen, setChosen] = useState(defaultTab)
  // Mount all tabs of a restored draft: each may contain changes, and only mounted tabs are saved.
  const isRestored = useIsDraftRestored()
  const [opened, setOpened] = useState(isRestored ? tabs.map(({ id }) => id) : [defaultTab])

  // A tab may disappear when more data has loaded.
  const selected = tabs.some(({ id }) => id === chosen) ? chosen : tabs[0]?.id

  function open(id: string) {
    setChosen(id)
    setOpened([...new Set([...opened, selected, id])])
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
        .filter(({ id }) => id === selected || opened.includes(id))
        .map(({ id, label, render }) => (
          <div key={id} role="tabpanel" aria-label={label} hidden={id !== selected} inert={inert} className="edit-screen-content">
            <ErrorBoundary>{render()}</ErrorBoundary>
            {end}
          </div>
        ))}
    </>
  )
}
