import { compact } from 'qv-core/utilities/objects'
import { useConfirmBeforeUnload } from 'qv-core/utilities/useConfirmBeforeUnload'
import { createContext, type FocusEvent, use, useEffect, useEffectEvent, useRef, useState, useSyncExternalStore } from 'react'
import { createUploads, type Uploads } from '../upload/uploads'
import { type useConfirmation, useConfirmDiscard } from './useConfirmation'

/** Changes that would be lost if the overlay closed. */
interface UnsavedChanges {
  confirm?: string
  /** Deletes the draft of these changes, if the user decides to discard them. */
  discard?(): void
}

type UnsavedCheck = () => UnsavedChanges | undefined

interface CloseGuard {
  /**
   * Registers a check for unsaved changes inside the overlay. If a form registers one, its fields aren't compared with their original
   * content. Returns a function to unregister the check.
   */
  addCheck(check: UnsavedCheck, isForm: boolean): () => void
  /** Calls `end` as soon as the overlay begins to close. Returns a function to unregister it. */
  onClosed(end: () => void): () => void
  /** Closes the overlay from a button inside it. Asks first if changes would be lost. */
  requestClose(): void
  uploads: Uploads
}

/** Provided by every overlay to its content. */
export const CloseGuardContext = createContext<Pick<CloseGuard, 'uploads'> & Partial<CloseGuard>>({ uploads: createUploads() })

/** Whether files are being uploaded in the same overlay or page. Its form waits for them. */
export function useIsUploading() {
  const { subscribe, isUploading } = use(CloseGuardContext).uploads
  return useSyncExternalStore(subscribe, isUploading)
}

/** The text or selected value in a field. */
const fieldContent = (field: HTMLElement) => {
  if (field instanceof HTMLInputElement && ['checkbox', 'radio'].includes(field.type)) return String(field.checked)
  return 'value' in field ? String(field.value) : field.textContent
}

const TEXT_FIELDS = 'textarea, [contenteditable="true"], input:not([type]), [type="text"], [type="email"], [type="url"], [type="tel"]'

/**
 * Whether closing the overlay could lose the user's input in this field. This applies to text fields, and to all fields in a form; outside
 * a form, other choices take effect at once. Searches and saved drafts can't be lost.
 */
const canLoseInput = (field: HTMLElement) =>
  (field.matches(TEXT_FIELDS) || (field.matches('input, select') && field.closest('form, [data-form]') !== null)) &&
  field.closest('[role="search"], [type="search"], [data-kept]') === null

/** The fields that the user has focused, with their original content. */
function useVisitedFields() {
  const [fields] = useState(() => new Map<HTMLElement, string | null>())
  return {
    onFocusCapture({ target }: FocusEvent<HTMLElement>) {
      if (!fields.has(target) && canLoseInput(target)) fields.set(target, fieldContent(target))
    },
    hasChanges: () => [...fields].some(([field, before]) => field.isConnected && fieldContent(field) !== before),
  }
}

interface CloseGuardOptions {
  /** For elements that stay on the page while they are closed. */
  isOpen?: boolean
  /** Asked even if nothing has changed. */
  confirm?: string
  ask?: ReturnType<typeof useConfirmation>
}

/**
 * For overlays and other content that can be closed: `leave` asks first if changes would be lost. A form inside reports them with
 * `useConfirmBeforeClosing`; otherwise its fields are compared with their original content. `fields` are props for the element around them.
 */
export function useCloseGuard(close: () => void, { isOpen = true, confirm, ask }: CloseGuardOptions = {}) {
  const askToDiscard = useConfirmDiscard(ask)
  const { addCheck: addOuterCheck, onClosed: onOuterClosed } = use(CloseGuardContext)
  const [checks] = useState(() => new Map<UnsavedCheck, boolean>())
  const [closeListeners] = useState(() => new Set<() => void>())
  const { onFocusCapture, hasChanges } = useVisitedFields()

  function findUnsaved(): UnsavedChanges | undefined {
    const unsaved = compact([...checks.keys()].map((check) => check()))
    if (unsaved.length > 0) return unsaved.find(({ confirm }) => confirm) ?? unsaved[0]
    return ![...checks.values()].includes(true) && hasChanges() ? {} : undefined
  }
  /** Asks before `next` is called, which closes or replaces the content. Returns false, without calling it, if nothing would be lost. */
  function confirmDiscard(next: () => void) {
    const unsaved = findUnsaved()
    if (!unsaved && !confirm) return false
    const discard = () => {
      unsaved?.discard?.()
      next()
    }
    askToDiscard(discard, unsaved?.confirm ?? confirm)
    return true
  }
  function leave() {
    if (!confirmDiscard(close)) close()
  }

  const latest = useRef({ findUnsaved, leave })
  latest.current = { findUnsaved, leave }
  const [guard] = useState<CloseGuard>(() => ({
    addCheck(check, isForm) {
      checks.set(check, isForm)
      return () => void checks.delete(check)
    },
    onClosed(end) {
      closeListeners.add(end)
      return () => void closeListeners.delete(end)
    },
    requestClose: () => latest.current.leave(),
    uploads: createUploads(),
  }))
  const closeCount = useRef(0)
  useEffect(() => {
    if (!isOpen) return
    const notifyClosed = () => {
      for (const each of closeListeners) each()
    }
    const stop = onOuterClosed?.(notifyClosed)
    return () => {
      stop?.()
      notifyClosed()
      closeCount.current += 1
      guard.uploads.cancel()
    }
  }, [isOpen, guard, closeListeners, onOuterClosed])
  const initialCloseCount = closeCount.current
  // Changes inside are also lost if the surrounding overlay closes.
  useEffect(() => addOuterCheck?.(() => latest.current.findUnsaved(), false), [addOuterCheck])
  useConfirmBeforeUnload(() => latest.current.findUnsaved() !== undefined)
  return {
    guard,
    leave: guard.requestClose,
    fields: { onFocusCapture },
    confirmDiscard,
    /** Closes the overlay without a question. If it has been closed and opened again meanwhile, nothing happens. */
    closeThis: () => closeCount.current === initialCloseCount && close(),
  }
}

/** For buttons inside an overlay that close it: asks first if changes would be lost. On a page it returns `close`. */
export const useGuardedClose = (close: () => void) => use(CloseGuardContext).requestClose ?? close

/**
 * While `question` is set, the surrounding overlay and the browser ask before they close, because typed text would be lost. `true` stands
 * for the default question. Returns the function with which a button inside closes the overlay.
 */
export function useConfirmBeforeClosing(question?: string | boolean, discard?: () => void) {
  const { addCheck, requestClose } = use(CloseGuardContext)
  useConfirmBeforeUnload(() => Boolean(question))
  const check = useEffectEvent(() => (question ? { confirm: question === true ? undefined : question, discard } : undefined))
  useEffect(() => addCheck?.(() => check(), true), [addCheck])
  return requestClose
}
