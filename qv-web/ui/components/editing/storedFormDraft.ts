import { useCurrentUser } from 'qv-core/client/currentUser'
import { unsentText } from 'qv-core/utilities/unsentText'
import { useEffect, useEffectEvent } from 'react'

/** What somebody has filled in of a form, or of a part of it, and what that began with. */
export interface DraftPart<State = unknown> {
  first: State
  state: State
}

interface StoredFormDraft {
  type: string
  parts: Record<string, DraftPart>
}

/** Keeps a form that somebody has begun to fill in for one place or record, so that it is still there when the page is loaded again. */
export function formDraftStorage(userId: string | undefined, draftKey: string) {
  const storage = unsentText(userId ?? '', `form ${draftKey}`)
  return {
    read: (): StoredFormDraft | undefined => JSON.parse(storage.read() || 'null') ?? undefined,
    save: (form: StoredFormDraft | undefined) => storage.keep(form ? JSON.stringify(form) : ''),
  }
}

/** Where somebody is writing, or was shown again what he wrote: a place may be drawn several times on a page. */
const openDrafts = new Set<string>()

/** While this is drawn, what was begun there isn't shown a second time. */
export function useOpenDraft(draftKey: string) {
  useEffect(() => {
    openDrafts.add(draftKey)
    return () => void openDrafts.delete(draftKey)
  }, [draftKey])
}

/** Shows again what somebody had begun at a place before the page was loaded, or before his login has ended. */
export function useRestoredDraft<Begun>(draftKey: string, find: (userId: string) => Begun | undefined, show: (begun: Begun) => void) {
  const { currentUser } = useCurrentUser()
  const userId = currentUser?._id
  const look = useEffectEvent(() => {
    const begun = userId && !openDrafts.has(draftKey) ? find(userId) : undefined
    if (!begun) return
    openDrafts.add(draftKey)
    show(begun)
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: once it is known who is here, and which record this is
  useEffect(() => look(), [userId, draftKey])
}

/** Opens the form again in which somebody was writing at a place or about a record; `open` says how, by the form's type. */
export const useReopenedForm = (draftKey: string, open: Record<string, () => void>) =>
  useRestoredDraft(
    draftKey,
    (userId) => open[formDraftStorage(userId, draftKey).read()?.type ?? ''],
    (show) => show(),
  )
