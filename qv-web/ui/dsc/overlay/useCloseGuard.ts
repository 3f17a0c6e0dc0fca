import { compact } from 'qv-core/utilities/objects'
import { useConfirmBeforeUnload } from 'qv-core/utilities/useConfirmBeforeUnload'
import { createContext, type FocusEvent, use, useEffect, useEffectEvent, useRef, useState, useSyncExternalStore } from 'react'
import { createUploads, type Uploads } from '../upload/uploads'
import { type useConfirmation, useConfirmDiscard } from './useConfirmation'

/** What would be gone. */
interface UnsavedChanges {
  confirm?: string
  /** Drops what is kept of it elsewhere, when the person wants to lose it. */
  discard?(): void
}

type UnsavedCheck = () => UnsavedChanges | undefined

interface CloseGuard {
  /** Lets something inside say whether it would be gone; a form knows better than its fields. Gives the function that ends this. */
  addCheck(look: UnsavedCheck, isForm: boolean): () => void
  /** Calls `end` as soon as it closes, though it may still be seen for a moment. Gives the function that ends this. */
  onClosed(end: () => void): () => void
  /** The way out for a button inside. */
  requestClose(): void
  uploads: Uploads
}

/** Whatever can be closed is one for what stands in it. */
export const CloseGuardContext = createContext<Pick<CloseGuard, 'uploads'> & Partial<CloseGuard>>({ uploads: createUploads() })

/** Whether files are on their way within the same overlay, or the same page: the form there waits for them. */
export function useIsUploading() {
  const { subscribe, isUploading } = use(CloseGuardContext).uploads
  return useSyncExternalStore(subscribe, isUploading)
}

/** The text or the choice in a field. */
const fieldContent = (field: HTMLElement) => {
  if (field instanceof HTMLInputElement && ['checkbox', 'radio'].includes(field.type)) return String(field.checked)
  return 'value' in field ? String(field.value) : field.textContent
}

const TEXT_FIELDS = 'textarea, [contenteditable="true"], input:not([type]), [type="text"], [type="email"], [type="url"], [type="tel"]'

/** Whatever takes words, and all fields of forms: other choices count at once. A search is no loss, nor is what waits until somebody comes back. */
const canLoseInput = (field: HTMLElement) =>
  (field.matches(TEXT_FIELDS) || (field.matches('input, select') && field.closest('form, [data-form]') !== null)) &&
  field.closest('[role="search"], [type="search"], [data-kept]') === null

/** Fields with what stood in them before the person came. */
function useVisitedFields() {
  const [fields] = useState(() => new Map<HTMLElement, string | null>())
  return {
    onFocusCapture({ target }: FocusEvent<HTMLElement>) {
      if (!fields.has(target) && canLoseInput(target)) fields.set(target, fieldContent(target))
    },
    areChanged: () => [...fields].some(([field, before]) => field.isConnected && fieldContent(field) !== before),
  }
}

interface CloseGuardOptions {
  /** For what stays on the page while it is closed. */
  isOpen?: boolean
  /** Asked in any case. */
  confirm?: string
  ask?: ReturnType<typeof useConfirmation>
}

/**
 * For whatever can be closed: `requestClose` asks before something in it is lost. A form inside says so itself, with
 * `useConfirmBeforeClosing`; where none does, what stands in the fields tells. `fields` belongs to the element around them.
 */
export function useCloseGuard(close: () => void, { isOpen = true, confirm, ask }: CloseGuardOptions = {}) {
  const askToDiscard = useConfirmDiscard(ask)
  const { addCheck: watchOutside, onClosed: whenOutsideCloses } = use(CloseGuardContext)
  const [checks] = useState(() => new Map<UnsavedCheck, boolean>())
  const [closeListeners] = useState(() => new Set<() => void>())
  const { onFocusCapture, areChanged } = useVisitedFields()

  function findUnsaved(): UnsavedChanges | undefined {
    const unsaved = compact([...checks.keys()].map((look) => look()))
    if (unsaved.length > 0) return unsaved.find(({ confirm }) => confirm) ?? unsaved[0]
    return ![...checks.values()].includes(true) && areChanged() ? {} : undefined
  }
  function leave() {
    const unsaved = findUnsaved()
    if (!unsaved && !confirm) return close()
    const discard = () => {
      unsaved?.discard?.()
      close()
    }
    askToDiscard(discard, unsaved?.confirm ?? confirm)
  }

  const latest = useRef({ findUnsaved, leave })
  latest.current = { findUnsaved, leave }
  const [closing] = useState<CloseGuard>(() => ({
    addCheck(look, isForm) {
      checks.set(look, isForm)
      return () => void checks.delete(look)
    },
    onClosed(end) {
      closeListeners.add(end)
      return () => void closeListeners.delete(end)
    },
    requestClose: () => latest.current.leave(),
    uploads: createUploads(),
  }))
  const ended = useRef(0)
  useEffect(() => {
    if (!isOpen) return
    const end = () => {
      for (const each of closeListeners) each()
    }
    const stop = whenOutsideCloses?.(end)
    return () => {
      stop?.()
      end()
      ended.current += 1
      // A file that is still on its way was called off.
      closing.uploads.cancel()
    }
  }, [isOpen, closing, closeListeners, whenOutsideCloses])
  const endedBefore = ended.current
  // What is lost with something inside is lost with what lies around it.
  useEffect(() => watchOutside?.(() => latest.current.findUnsaved(), false), [watchOutside])
  useConfirmBeforeUnload(() => latest.current.findUnsaved() !== undefined)
  return {
    closing,
    leave: closing.requestClose,
    fields: { onFocusCapture },
    /** Closes what is open now, without a question; called late, it closes nothing that was opened since. */
    closeThis: () => ended.current === endedBefore && close(),
  }
}

/** The way out for a button inside, which asks first when something would be lost. On a page it is `close`. */
export const useGuardedClose = (close: () => void) => use(CloseGuardContext).requestClose ?? close

/**
 * Has whatever lies around a form, and the browser, ask before they close, as long as there is a question: what was typed
 * would be gone. `true` asks in the usual words. Gives the way out for a button inside.
 */
export function useConfirmBeforeClosing(question?: string | boolean, forget?: () => void) {
  const { addCheck, requestClose } = use(CloseGuardContext)
  useConfirmBeforeUnload(() => Boolean(question))
  const look = useEffectEvent(() => (question ? { confirm: question === true ? undefined : question, discard: forget } : undefined))
  useEffect(() => addCheck?.(() => look(), true), [addCheck])
  return requestClose
}
