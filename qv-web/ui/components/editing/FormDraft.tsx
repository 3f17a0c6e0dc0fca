import { useCurrentUser } from 'qv-core/client/currentUser'
import { getSessionToken } from 'qv-core/client/sessionToken'
import { isSame } from 'qv-core/rules/merge/mergeRecords'
import { createContext, type ReactNode, use, useEffect, useMemo, useState } from 'react'
import { CloseGuardContext } from '../../dsc/overlay/useCloseGuard'
import { ErrorBoundary } from '../generic/ErrorBoundary'
import { type DraftPart, formDraftStorage, hasChanges, useOpenDraft } from './storedFormDraft'

/** The draft is stored at most this often, in ms. Storing a long text on every keystroke would make typing slow. */
const SAVE_DELAY = 1000

/** Holds the parts of an unfinished form by name. */
export interface DraftStore {
  find(name: string): DraftPart | undefined
  save(name: string, part: DraftPart): void
}

/** Stores the draft of one form. Writes are throttled, except when the page is hidden. */
function createStoredDraft(userId: string | undefined, type: string, draftKey: string) {
  const storage = formDraftStorage(userId, draftKey)
  const found = storage.read()
  let parts = found?.type === type ? found.parts : {}
  const isRestored = Object.keys(parts).length > 0
  let isStored = isRestored
  let isReturning = false
  let saveTimer: ReturnType<typeof setTimeout> | undefined

  function store() {
    if (saveTimer) storage.save({ type, parts })
    clearTimeout(saveTimer)
    saveTimer = undefined
  }
  function discard() {
    clearTimeout(saveTimer)
    saveTimer = undefined
    // Don't delete a draft that another form has stored under this key.
    if (isStored) storage.save(undefined)
    isStored = false
  }
  return {
    isRestored,
    isStored: () => isStored,
    find: (name: string): DraftPart | undefined => parts[name],
    save(name: string, part: DraftPart) {
      if (parts[name] && isSame(parts[name], part)) return
      parts = { ...parts, [name]: part }
      if (!hasChanges(parts)) return discard()
      isStored = true
      saveTimer ??= setTimeout(store, SAVE_DELAY)
    },
    /** Keeps the draft, because the user leaves the form only to return to it. */
    keepAfterLeaving() {
      isReturning = true
    },
    store,
    /** Without a session token the form closes because the session ended, so the draft is kept. */
    leave: () => (isReturning || !getSessionToken() ? store() : discard()),
  }
}

const DraftContext = createContext<(DraftStore & Partial<ReturnType<typeof createStoredDraft>>) | undefined>(undefined)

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
  const [draft] = useState(() => createStoredDraft(currentUser?._id, type, draftKey))
  // A restored draft counts as unsaved changes, even before the user touches a field.
  useEffect(() => addCheck?.(() => (draft.isStored() ? {} : undefined), false), [draft, addCheck])
  useEffect(() => {
    const stop = onClosed?.(draft.leave)
    addEventListener('pagehide', draft.store)
    // Mobile browsers may discard a hidden page without any further event.
    document.addEventListener('visibilitychange', draft.store)
    return () => {
      removeEventListener('pagehide', draft.store)
      document.removeEventListener('visibilitychange', draft.store)
      stop?.()
      draft.leave()
    }
  }, [draft, onClosed])
  // Inside, because an error must not look as if the user had left the form.
  return (
    <DraftContext value={draft}>
      <ErrorBoundary>{children}</ErrorBoundary>
    </DraftContext>
  )
}

interface NestedDraftProps {
  store: DraftStore
  className?: string
  children: ReactNode
}

/** Wraps a form whose state is kept in a larger draft (`store`). The form closes without asking, as no changes are lost. */
export function NestedDraft({ store, className, children }: NestedDraftProps) {
  const guard = use(CloseGuardContext)
  const withoutChecks = useMemo(() => ({ ...guard, addCheck: undefined }), [guard])
  return (
    <CloseGuardContext value={withoutChecks}>
      <DraftContext value={store}>
        <div data-kept className={className}>
          {children}
        </div>
      </DraftContext>
    </CloseGuardContext>
  )
}

/** Returns a function that keeps the draft when the user follows a link that will lead back to the form. */
export function useKeepDraft() {
  const draft = use(DraftContext)
  return () => draft?.keepAfterLeaving?.()
}

/** Whether the form was restored from a draft. */
export const useIsDraftRestored = () => use(DraftContext)?.isRestored ?? false

/**
 * State that is restored from the surrounding `FormDraft`, if there is one. The third value is the initial state that the draft began with:
 * the record may have changed since.
 */
export function useDraftState<State>(name: string, initial: State | (() => State)) {
  const draft = use(DraftContext)
  const [part] = useState(() => {
    const found = draft?.find(name) as DraftPart<State> | undefined
    if (found) return found
    const first = initial instanceof Function ? initial() : initial
    return { first, state: first }
  })
  const [state, setState] = useState(part.state)
  useEffect(() => draft?.save(name, { first: part.first, state }), [draft, name, part, state])
  return [state, setState, part.first] as const
}

/** State that is restored with the draft but isn't an unsaved change, such as which part of the form is open. */
export function useDraftView<State>(name: string) {
  const draft = use(DraftContext)
  const [state, setState] = useState(() => draft?.find(name)?.state as State | undefined)
  useEffect(() => draft?.save(name, { first: state, state }), [draft, name, state])
  return [state, setState] as const
}
