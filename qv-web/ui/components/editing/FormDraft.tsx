import { useCurrentUser } from 'qv-core/client/currentUser'
import { getSessionToken } from 'qv-core/client/sessionToken'
import { isSame } from 'qv-core/rules/merge/mergeRecords'
import { createContext, type ReactNode, use, useEffect, useState } from 'react'
import { CloseGuardContext } from '../../dsc/overlay/useCloseGuard'
import { type DraftPart, formDraftStorage, useOpenDraft } from './storedFormDraft'

/** Storing a long text at every letter would be felt. */
const SAVE_DELAY = 1000

/** What somebody fills in of one form. It is stored soon, and at once when the page goes. */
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
    // Another form may have something there.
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
    /** The person leaves the form to come back to it. */
    keepAfterLeaving() {
      isHeld = true
    },
    store,
    /** When the login has ended, it isn't the person who leaves. */
    leave: () => (isHeld || !getSessionToken() ? store() : forget()),
  }
}

type DraftStore = ReturnType<typeof createDraftStore>

const DraftStoreContext = createContext<DraftStore | undefined>(undefined)

interface FormDraftProps {
  /** What is filled in: the kind of a new card, or what is done with the record. */
  type: string
  /** Where something is made, or the id of the record that is changed. */
  draftKey: string
  children: ReactNode
}

/** What is filled in of the form inside is there again after a reload or a new login, until the person leaves the form. */
export function FormDraft({ type, draftKey, children }: FormDraftProps) {
  const { currentUser } = useCurrentUser()
  const { addCheck, onClosed } = use(CloseGuardContext)
  useOpenDraft(draftKey)
  const [store] = useState(() => createDraftStore(currentUser?._id, type, draftKey))
  // Nobody may have touched the fields since, but there is something to lose.
  useEffect(() => addCheck?.(() => (store.isStored() ? {} : undefined), false), [store, addCheck])
  useEffect(() => {
    const stop = onClosed?.(store.leave)
    addEventListener('pagehide', store.store)
    // A phone drops a page that is out of sight without another word.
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

/** For a link out of a form that leads back to it in the end. */
export function useKeepDraft() {
  const memory = use(DraftStoreContext)
  return () => memory?.keepAfterLeaving()
}

/** Whether the form begins with what somebody had written there before. */
export const useIsDraftRestored = () => use(DraftStoreContext)?.isFoundAgain ?? false

/**
 * The state of a form, or of a part of it with this name, and what it began with: others may have changed the record since.
 * Both are kept where a `FormDraft` stands around it.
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
