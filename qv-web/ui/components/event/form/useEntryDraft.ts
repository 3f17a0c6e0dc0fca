import { isSame } from 'qv-core/rules/merge/mergeRecords'
import { useEffect, useEffectEvent } from 'react'
import { useConfirmBeforeClosing } from '../../../dsc/overlay/useCloseGuard'
import { useDraftState } from '../../editing/FormDraft'
import type { DraftPart } from '../../editing/storedFormDraft'

// What somebody fills in over the event's form is kept with it, though it counts only once he has saved it there.

export interface EntryDraft<Entry> {
  draft: DraftPart<Entry>
  save(entry?: DraftPart<Entry>): void
}

/** For the form: gives the way to open the editor, which is open again when the form is found again. */
export function useDraftEditor<Entry>(name: string, open: (entry: EntryDraft<Entry>) => void) {
  const [draft, save] = useDraftState<DraftPart<Entry> | undefined>(name, undefined)
  const openAgain = useEffectEvent(() => draft && open({ draft, save }))
  useEffect(() => void openAgain(), [])
  return (entry: Entry) => open({ draft: { first: entry, state: entry }, save })
}

/** For the editor: what is filled in there by now, until it closes. */
export function useEntryDraft<Entry>({ draft: { first }, save }: EntryDraft<Entry>, state: Entry) {
  const isChanged = !isSame(first, state)
  useConfirmBeforeClosing(isChanged)
  useEffect(() => save(isChanged ? { first, state } : undefined))
  useEffect(() => () => save(undefined), [save])
}
