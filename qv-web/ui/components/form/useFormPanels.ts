import { useState } from 'react'
import type { FormGeneratorSchema, FormPanel } from './formSchema'

interface FormPanelsOptions {
  schema: FormGeneratorSchema
  /** The first panel. By default the one with the lowest index. */
  panelId?: string
  onSwitchPanel?(panel: FormPanel): void
}

/** The current panel, and the history that leads back. */
export function useFormPanels({ schema: { formPanels = [], questionPanels = [] }, panelId, onSwitchPanel }: FormPanelsOptions) {
  const [history, setHistory] = useState(() => [panelId ?? formPanels.toSorted((one, other) => one.index - other.index)[0]?.panelId])
  const current = history.at(-1)
  const panel = formPanels.some((entry) => entry.panelId === current) && questionPanels.find((entry) => entry.panelId === current)
  if (!panel) throw new Error('Vornacle: Could not find initial panel and failed to render.')

  const findPanel = (id?: string) => {
    const found = formPanels.find((entry) => entry.panelId === id)
    if (!found || !questionPanels.some((entry) => entry.panelId === id))
      throw new Error(`Vornacle: Tried to switch to panel "${id}", which does not exist.`)
    return found
  }

  return {
    panel,
    hasPrevious: history.length > 1,
    handleSwitchPanel(id?: string) {
      const next = findPanel(id)
      setHistory((panels) => [...panels, next.panelId])
      onSwitchPanel?.(next)
    },
    handleBackButtonClick() {
      setHistory(history.slice(0, -1))
      onSwitchPanel?.(findPanel(history.at(-2)))
    },
  }
}
