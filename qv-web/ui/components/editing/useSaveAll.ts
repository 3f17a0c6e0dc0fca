import { isSame } from 'qv-core/rules/merge/mergeRecords'
import { useRef } from 'react'

/**
 * Saves a form, then also what was typed while it was being saved, so that nothing is lost when the form closes. `save` gets the new values
 * and those that the server already has.
 */
export function useSaveAll<Form extends object>(before: Form, form: Form, save: (form: Form, before: Form) => unknown) {
  const latest = useRef(form)
  latest.current = form
  return async () => {
    let saved = before
    let next = form
    while (true) {
      await save(next, saved)
      if (isSame(next, latest.current)) return
      saved = { ...saved, ...next }
      next = latest.current
    }
  }
}
