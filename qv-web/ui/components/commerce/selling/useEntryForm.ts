import { useState } from 'react'
import { useModal } from '../../../dsc/overlay/useModal'
import { type EntryDraft, useEntryDraft } from '../../editing/useEntryDraft'

/** The state of a list entry that is edited in a modal. Only a valid entry is saved; errors are shown after the first attempt. */
export function useEntryForm<Entry extends object, Field extends string>(
  draft: EntryDraft<Entry>,
  findErrors: (entry: Entry) => Partial<Record<Field, string>>,
  onSave: (entry: Entry) => void,
) {
  const { closeModal } = useModal()
  const [entry, setEntry] = useState(draft.draft.state)
  const [showsErrors, setShowsErrors] = useState(false)
  const currentErrors = findErrors(entry)
  useEntryDraft(draft, entry)
  return {
    entry,
    change: (changes: Partial<Entry>) => setEntry((current) => ({ ...current, ...changes })),
    errors: showsErrors ? currentErrors : ({} as typeof currentErrors),
    save() {
      if (Object.keys(currentErrors).length > 0) return setShowsErrors(true)
      // Delete the draft now, not after the closing animation. If the user left the page before that, the dialog would be open on return.
      draft.save(undefined)
      onSave(entry)
      closeModal()
    },
  }
}
