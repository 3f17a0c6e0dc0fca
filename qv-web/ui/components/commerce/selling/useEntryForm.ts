import { isSame } from 'qv-core/rules/merge/mergeRecords'
import { useState } from 'react'
import { useConfirmBeforeClosing } from '../../../dsc/overlay/useCloseGuard'
import { useModal } from '../../../dsc/overlay/useModal'

/** The state of an entry that is edited in a modal and returned once it is valid. Errors are shown after the first attempt to save. */
export function useEntryForm<Entry extends object, Field extends string>(
  initial: Entry,
  findErrors: (entry: Entry) => Partial<Record<Field, string>>,
  onSave: (entry: Entry) => void,
) {
  const { closeModal } = useModal()
  const [entry, setEntry] = useState(initial)
  const [isChecked, setChecked] = useState(false)
  const found = findErrors(entry)
  useConfirmBeforeClosing(!isSame(entry, initial))
  return {
    entry,
    change: (changes: Partial<Entry>) => setEntry((present) => ({ ...present, ...changes })),
    errors: isChecked ? found : ({} as typeof found),
    save() {
      setChecked(true)
      if (Object.keys(found).length > 0) return
      onSave(entry)
      closeModal()
    },
  }
}
