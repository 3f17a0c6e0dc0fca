import { isSame } from 'qv-core/rules/merge/mergeRecords'
import { useState } from 'react'
import { useConfirmBeforeClosing } from '../../../dsc/overlay/useCloseGuard'
import { useModal } from '../../../dsc/overlay/useModal'

/** The state of a list entry that is edited in a modal. Only a valid entry is saved; errors are shown after the first attempt. */
export function useEntryForm<Entry extends object, Field extends string>(
  initial: Entry,
  findErrors: (entry: Entry) => Partial<Record<Field, string>>,
  onSave: (entry: Entry) => void,
) {
  const { closeModal } = useModal()
  const [entry, setEntry] = useState(initial)
  const [showsErrors, setShowsErrors] = useState(false)
  const currentErrors = findErrors(entry)
  useConfirmBeforeClosing(!isSame(entry, initial))
  return {
    entry,
    change: (changes: Partial<Entry>) => setEntry((current) => ({ ...current, ...changes })),
    errors: showsErrors ? currentErrors : ({} as typeof currentErrors),
    save() {
      setShowsErrors(true)
      if (Object.keys(currentErrors).length > 0) return
      onSave(entry)
      closeModal()
    },
  }
}
