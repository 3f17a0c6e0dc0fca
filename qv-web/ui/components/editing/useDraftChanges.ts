import { useDraftState } from './FormDraft'

/** Unsaved changes to a record, with the values that they replace. All other fields show the record's current values. */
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
