import { type ReactNode, useState } from 'react'
import { moveFocus } from '../../../../dsc/menu/moveFocus'
import { ErrorBoundary } from '../../../generic/ErrorBoundary'
import '../../../../dsc/style/tabStrip.css'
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
}

export function EditScreenTabs({ defaultTab, tabs }: EditScreenTabsProps) {
  const [selected, setSelected] = useState(defaultTab)
  return (
    <>
      <ErrorBoundary>
        <div
          role="tablist"
          className="edit-screen-tabs tab-strip"
          onKeyDown={(event) => moveFocus(event, [...event.currentTarget.querySelectorAll<HTMLElement>('button')])}
        >
          {tabs.map(({ id, label }) => (
            <button key={id} type="button" role="tab" aria-selected={id === selected} onClick={() => setSelected(id)}>
              {label}
            </button>
          ))}
        </div>
      </ErrorBoundary>
      <div role="tabpanel" className="edit-screen-content">
        <ErrorBoundary>{tabs.find(({ id }) => id === selected)?.render()}</ErrorBoundary>
      </div>
    </>
  )
}
