import { useCurrentUser } from 'qv-core/client/currentUser'
import { getSessionToken } from 'qv-core/client/sessionToken'
import { isSame } from 'qv-core/rules/merge/mergeRecords'
import { createContext, type ReactNode, use, useEffect, useState } from 'react'
import { CloseGuardContext } from '../../dsc/overlay/useCloseGuard'
import { type DraftPart, formDraftStorage, useOpenDraft } from './storedFormDraft'

/** Debounce for storing the draft, in ms. Storing a long text on every keystroke would make typing slow. */
const SAVE_DELAY = 1000

/** The stored draft of one form. Changes are debounced, and written at once when the page is hidden. */
function createDraftStore(userId: string | undefined, type: string, draftKey: string) {
  const storage = formDraftStorage(userId, draftKey)
  const found = storage.read()
  let parts = found?.type === type ? found.parts : {}
  const isRestored = Object.keys(parts).length > 0
  let isKept = isRestored
  let isHeld = false
  let saveTimer: ReturnType<typeof setTimeout> | undefined

  function store() {
    if (saveTimer) storage.save({ type, parts })
    clearTimeout(saveTimer)
    saveTimer = undefined
  }
  function forget() {
    clearTimeout(saveTimer)
    saveTimer = undefined
    // Don't delete a draft that another form has stored under this key.
    if (isKept) storage.save(undefined)
    isKept = false
  }
  return {
    isFoundAgain: isRestored,
    isStored: () => isKept,
    find: (name: string): DraftPart | undefined => parts[name],
    save(name: string, part: DraftPart) {
      if (parts[name] && isSame(parts[name], part)) return
      parts = { ...parts, [name]: part }
      if (Object.values(parts).every(({ first, state }) => isSame(first, state))) return forget()
      isKept = true
      saveTimer ??= setTimeout(store, SAVE_DELAY)
    },
    /** Keeps the draft, because the user leaves the form only to return to it. */
    keepAfterLeaving() {
      isHeld = true
    },
    store,
    /** Without a session token the form closes because the session ended, so the draft is kept. */
    leave: () => (isHeld || !getSessionToken() ? store() : forget()),
  }
}

type DraftStore = ReturnType<typeof createDraftStore>

const DraftStoreContext = createContext<DraftStore | undefined>(undefined)

interface FormDraftProps {
  /** The form's type: the kind of a new card, or the action on a record. */
  type: string
  /** The location of a new record, or the id of the edited one. */
  draftKey: string
  children: ReactNode
}

/** Restores the form inside after a reload or a new login. The draft is deleted when the user leaves the form. */
export function FormDraft({ type, draftKey, children }: FormDraftProps) {
  const { currentUser } = useCurrentUser()
  const { addCheck, onClosed } = use(CloseGuardContext)
  useOpenDraft(draftKey)
  const [store] = useState(() => createDraftStore(currentUser?._id, type, draftKey))
  // A restored draft counts as unsaved changes, even before the user touches a field.
  useEffect(() => addCheck?.(() => (store.isStored() ? {} : undefined), false), [store, addCheck])
  useEffect(() => {
    const stop = onClosed?.(store.leave)
    addEventListener('pagehide', store.store)
    // Mobile browsers may discard a hidden page without any further event.
    document.addEventListener('visibilitychange', store.store)
    return () => {
      removeEventListener('pagehide', store.store)
      document.removeEventListener('visibilitychange', store.store)
      stop?.()
      store.leave()
    }
  }, [store, onClosed])
  return <DraftStoreContext value={store}>{children}</DraftStoreContext>
}

/** For a link out of a form that finally leads back to it. */
export function useKeepDraft() {
  const memory = use(DraftStoreContext)
  return () => memory?.keepAfterLeaving()
}

/** Whether the form was restored from a draft. */
export const useIsDraftRestored = () => use(DraftStoreContext)?.isFoundAgain ?? false

/**
 * State that is restored from the surrounding `FormDraft`, if there is one. The third value is the initial state that the draft began with:
 * the record may have changed since.
 */
export function useDraftState<State>(name: string, initial: State | (() => State)) {
  const memory = use(DraftStoreContext)
  const [draft] = useState(() => {
    const found = memory?.find(name) as DraftPart<State> | undefined
    if (found) return found
    const first = initial instanceof Function ? initial() : initial
    return { first, state: first }
  })
  const [state, setState] = useState(draft.state)
  useEffect(() => memory?.save(name, { first: draft.first, state }), [memory, name, draft, state])
  return [state, setState, draft.first] as const
}
