import { useDraftState } from './FormDraft'

/** What somebody has changed of a record and not saved yet, with what stood there then: all else is shown as it is by now. */
export function useDraftChanges<Fields extends object>(present: object) {
  const unchanged: { before: Partial<Fields>; edited: Partial<Fields> } = { before: {}, edited: {} }
  const [{ before, edited }, setChanges] = useDraftState('changes', unchanged)
  return {
    before,
    edited,
    change(further: Partial<Fields>) {
      const former = Object.fromEntries(Object.keys(further).map((name) => [name, present[name as keyof typeof present]]))
      setChanges((changes) => ({ before: { ...former, ...changes.before }, edited: { ...changes.edited, ...further } }))
    },
    forget: () => setChanges(unchanged),
  }
}
