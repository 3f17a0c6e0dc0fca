import { useCurrentUser } from 'qv-core/client/currentUser'
import { isSame } from 'qv-core/rules/merge/mergeRecords'
import { userSessionStorage } from 'qv-core/utilities/userSessionStorage'
import { useEffect, useEffectEvent } from 'react'

/** The draft of a form, or of a part of it, and the initial state that it began with. */
export interface DraftPart<State = unknown> {
  first: State
  state: State
}

export type DraftParts = Readonly<Record<string, DraftPart>>

export const hasChanges = (parts: DraftParts) => Object.values(parts).some(({ first, state }) => !isSame(first, state))

interface StoredFormDraft {
  type: string
  parts: DraftParts
}

/** Stores an unfinished form by user and by location or record, so that it survives a reload. */
export function formDraftStorage(userId: string | undefined, draftKey: string) {
  const storage = userSessionStorage(userId ?? '', `form ${draftKey}`)
  return {
    read: (): StoredFormDraft | undefined => JSON.parse(storage.read() || 'null') ?? undefined,
    save: (form: StoredFormDraft | undefined) => storage.write(form ? JSON.stringify(form) : ''),
  }
}

/** Drafts that are open now. A location may be rendered several times on a page, but its draft is restored only once. */
const openDrafts = new Set<string>()

/** Prevents this draft from being restored elsewhere while the component is mounted. */
export function useOpenDraft(draftKey: string) {
  useEffect(() => {
    openDrafts.add(draftKey)
    return () => void openDrafts.delete(draftKey)
  }, [draftKey])
}

/** Restores the user's draft for a location after a reload or a new login. */
export function useRestoredDraft<Draft>(draftKey: string, find: (userId: string) => Draft | undefined, show: (draft: Draft) => void) {
  const { currentUser } = useCurrentUser()
  const userId = currentUser?._id
  const restore = useEffectEvent(() => {
    const draft = userId && !openDrafts.has(draftKey) ? find(userId) : undefined
    if (!draft) return
    openDrafts.add(draftKey)
    show(draft)
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs once per user and record
  useEffect(() => restore(), [userId, draftKey])
}

/** Reopens the form that has a draft for this location or record. `open` has a function for each form type. */
export const useReopenedForm = (draftKey: string, open: Record<string, () => void>) =>
  useRestoredDraft(
    draftKey,
    (userId) => open[formDraftStorage(userId, draftKey).read()?.type ?? ''],
    (show) => show(),
  )
