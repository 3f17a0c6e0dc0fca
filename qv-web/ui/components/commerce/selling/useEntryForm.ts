import { isSame } from 'qv-core/rules/merge/mergeRecords'
import { useState } from 'react'
import { useConfirmBeforeClosing } from '../../../dsc/overlay/useCloseGuard'
import { useModal } from '../../../dsc/overlay/useModal'

/** Something that is written in a modal of its own, and handed over once it has no faults. They are said from the first try on. */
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
