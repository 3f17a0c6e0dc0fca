import { isSame } from 'qv-core/rules/merge/mergeRecords'
import { useRef } from 'react'

/**
 * Saves a form as it stands when its button is pressed, then what was written while that was on its way: nothing of it is lost
 * when the form closes. `save` is told what the server has by then.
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
