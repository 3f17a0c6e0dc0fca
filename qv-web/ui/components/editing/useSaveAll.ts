import { isSame } from 'qv-core/rules/merge/mergeRecords'
import { useRef } from 'react'

/**
 * Saves a form, then also what was typed while it was being saved, so that nothing is lost when the form closes. `save` gets the new values
 * and those that the server already has.
 */
export function useSaveAll<Form extends object>(before: Form, written: Form, save: (written: Form, before: Form) => unknown) {
  const latest = useRef(written)
  latest.current = written
  return async () => {
    for (let known = before, wanted = written; ; known = { ...known, ...wanted }, wanted = latest.current) {
      await save(wanted, known)
      if (isSame(wanted, latest.current)) return
    }
  }
}
