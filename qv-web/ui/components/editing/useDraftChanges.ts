import { useDraftState } from './FormDraft'

/** Unsaved changes to a record, with the values that they replace. All other fields show the record's current values. */
export function useDraftChanges<Fields extends object>(record: object) {
  const unchanged: { before: Partial<Fields>; edited: Partial<Fields> } = { before: {}, edited: {} }
  const [{ before, edited }, setChanges] = useDraftState('changes', unchanged)
  return {
    before,
    edited,
    change(changed: Partial<Fields>) {
      const previous = Object.fromEntries(Object.keys(changed).map((name) => [name, record[name as keyof typeof record]]))
      setChanges((changes) => ({ before: { ...previous, ...changes.before }, edited: { ...changes.edited, ...changed } }))
    },
    forget: () => setChanges(unchanged),
  }
}
