import { isSame } from 'qv-core/rules/merge/mergeRecords'
import { useEffect, useEffectEvent } from 'react'
import { useConfirmBeforeClosing } from '../../dsc/overlay/useCloseGuard'
import { useDraftState } from './FormDraft'
import type { DraftPart } from './storedFormDraft'

// Some forms edit the entries of a list in a dialog, such as the sessions of an event. The dialog's unsaved changes are stored in the draft
// of the form. They become part of the list only when the user saves them in the dialog.

export interface EntryDraft<Entry> {
  draft: DraftPart<Entry>
  save(draft?: DraftPart<Entry>): void
}

/** For the form: returns a function that opens the dialog. Also reopens the dialog when the form is restored from a draft. */
export function useEntryEditor<Entry>(name: string, open: (entry: EntryDraft<Entry>) => void) {
  const [draft, save] = useDraftState<DraftPart<Entry> | undefined>(name, undefined)
  const reopen = useEffectEvent(() => draft && open({ draft, save }))
  useEffect(() => void reopen(), [])
  return (entry: Entry) => open({ draft: { first: entry, state: entry }, save })
}

/** Like `useEntryEditor`, for a list whose entries are identified by their index. `open` gets the index too. */
export function useListEntryEditor<Entry>(name: string, open: (entry: EntryDraft<Entry>, index: number) => void) {
  const edit = useEntryEditor<{ index: number; entry: Entry }>(name, ({ draft: { first, state }, save }) => {
    const { index } = first
    const entry: EntryDraft<Entry> = {
      draft: { first: first.entry, state: state.entry },
      save: (draft) => save(draft && { first: { index, entry: draft.first }, state: { index, entry: draft.state } }),
    }
    open(entry, index)
  })
  return (entry: Entry, index: number) => edit({ index, entry })
}

/** For the dialog: stores its unsaved changes in the form's draft until it closes. */
export function useEntryDraft<Entry>({ draft: { first }, save }: EntryDraft<Entry>, state: Entry) {
  const isChanged = !isSame(first, state)
  useConfirmBeforeClosing(isChanged)
  useEffect(() => save(isChanged ? { first, state } : undefined))
  useEffect(() => () => save(undefined), [save])
}
