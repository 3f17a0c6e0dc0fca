import { isSame } from 'qv-core/rules/merge/mergeRecords'
import { useEffect, useEffectEvent } from 'react'
import { useConfirmBeforeClosing } from '../../../dsc/overlay/useCloseGuard'
import { useDraftState } from '../../editing/FormDraft'
import type { DraftPart } from '../../editing/storedFormDraft'

// Editors that open over the event's form keep unfinished changes in its draft. These become part of the event only when the user saves
// them in the editor.

export interface EntryDraft<Entry> {
  draft: DraftPart<Entry>
  save(entry?: DraftPart<Entry>): void
}

/** For the form: returns a function that opens the editor. Also reopens the editor when the form is restored from a draft. */
export function useDraftEditor<Entry>(name: string, open: (entry: EntryDraft<Entry>) => void) {
  const [draft, save] = useDraftState<DraftPart<Entry> | undefined>(name, undefined)
  const openAgain = useEffectEvent(() => draft && open({ draft, save }))
  useEffect(() => void openAgain(), [])
  return (entry: Entry) => open({ draft: { first: entry, state: entry }, save })
}

/** For the editor: keeps its unsaved changes in the form's draft until it closes. */
export function useEntryDraft<Entry>({ draft: { first }, save }: EntryDraft<Entry>, state: Entry) {
  const isChanged = !isSame(first, state)
  useConfirmBeforeClosing(isChanged)
  useEffect(() => save(isChanged ? { first, state } : undefined))
  useEffect(() => () => save(undefined), [save])
}
