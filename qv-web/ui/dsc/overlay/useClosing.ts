import { compact } from 'qv-core/utilities/objects'
import { useQuestionBeforeUnload } from 'qv-core/utilities/useQuestionBeforeUnload'
import { createContext, type FocusEvent, use, useEffect, useEffectEvent, useRef, useState, useSyncExternalStore } from 'react'
import { createUploads, type Uploads } from '../upload/uploads'
import { type useConfirmation, useQuestionToDiscard } from './useConfirmation'

/** What would be gone. */
interface Unsaved {
  question?: string
  /** Drops what is kept of it elsewhere, when the person wants to lose it. */
  forget?(): void
}

type Look = () => Unsaved | undefined

interface Closing {
  /** Lets something inside say whether it would be gone; a form knows better than its fields. Gives the function that ends this. */
  watch(look: Look, isForm: boolean): () => void
  /** Calls `end` as soon as it closes, though it may still be seen for a moment. Gives the function that ends this. */
  whenClosed(end: () => void): () => void
  /** The way out for a button inside. */
  leave(): void
  uploads: Uploads
}

/** Whatever can be closed is one for what stands in it. */
export const ClosingContext = createContext<Pick<Closing, 'uploads'> & Partial<Closing>>({ uploads: createUploads() })

/** Whether files are on their way within the same overlay, or the same page: the form there waits for them. */
export function useIsUploading() {
  const { subscribe, areGoing } = use(ClosingContext).uploads
  return useSyncExternalStore(subscribe, areGoing)
}

/** The text or the choice in a field. */
const contentOf = (field: HTMLElement) => {
  if (field instanceof HTMLInputElement && ['checkbox', 'radio'].includes(field.type)) return String(field.checked)
  return 'value' in field ? String(field.value) : field.textContent
}

const WORDS = 'textarea, [contenteditable="true"], input:not([type]), [type="text"], [type="email"], [type="url"], [type="tel"]'

/** Whatever takes words, and all fields of forms: other choices count at once. A search is no loss, nor is what waits until somebody comes back. */
const isWrittenIn = (field: HTMLElement) =>
  (field.matches(WORDS) || (field.matches('input, select') && field.closest('form, [data-form]') !== null)) &&
  field.closest('[role="search"], [type="search"], [data-kept]') === null

/** Fields with what stood in them before the person came. */
function useVisitedFields() {
  const [fields] = useState(() => new Map<HTMLElement, string | null>())
  return {
    onFocusCapture({ target }: FocusEvent<HTMLElement>) {
      if (!fields.has(target) && isWrittenIn(target)) fields.set(target, contentOf(target))
    },
    areChanged: () => [...fields].some(([field, before]) => field.isConnected && contentOf(field) !== before),
  }
}

interface ClosingOptions {
  /** For what stays on the page while it is closed. */
  isOpen?: boolean
  /** Asked in any case. */
  question?: string
  ask?: ReturnType<typeof useConfirmation>
}

/**
 * For whatever can be closed: `leave` asks before something in it is lost. A form inside says so itself, with
 * `useQuestionBeforeClosing`; where none does, what stands in the fields tells. `fields` belongs to the element around them.
 */
export function useClosing(close: () => void, { isOpen = true, question, ask }: ClosingOptions = {}) {
  const askToDiscard = useQuestionToDiscard(ask)
  const { watch: watchOutside, whenClosed: whenOutsideCloses } = use(ClosingContext)
  const [looks] = useState(() => new Map<Look, boolean>())
  const [ends] = useState(() => new Set<() => void>())
  const { onFocusCapture, areChanged } = useVisitedFields()

  function findUnsaved(): Unsaved | undefined {
    const unsaved = compact([...looks.keys()].map((look) => look()))
    if (unsaved.length > 0) return unsaved.find(({ question }) => question) ?? unsaved[0]
    return ![...looks.values()].includes(true) && areChanged() ? {} : undefined
  }
  function leave() {
    const unsaved = findUnsaved()
    if (!unsaved && !question) return close()
    const discard = () => {
      unsaved?.forget?.()
      close()
    }
    askToDiscard(discard, unsaved?.question ?? question)
  }

  const latest = useRef({ findUnsaved, leave })
  latest.current = { findUnsaved, leave }
  const [closing] = useState<Closing>(() => ({
    watch(look, isForm) {
      looks.set(look, isForm)
      return () => void looks.delete(look)
    },
    whenClosed(end) {
      ends.add(end)
      return () => void ends.delete(end)
    },
    leave: () => latest.current.leave(),
    uploads: createUploads(),
  }))
  const ended = useRef(0)
  useEffect(() => {
    if (!isOpen) return
    const end = () => {
      for (const each of ends) each()
    }
    const stop = whenOutsideCloses?.(end)
    return () => {
      stop?.()
      end()
      ended.current += 1
      // A file that is still on its way was called off.
      closing.uploads.cancel()
    }
  }, [isOpen, closing, ends, whenOutsideCloses])
  const endedBefore = ended.current
  // What is lost with something inside is lost with what lies around it.
  useEffect(() => watchOutside?.(() => latest.current.findUnsaved(), false), [watchOutside])
  useQuestionBeforeUnload(() => latest.current.findUnsaved() !== undefined)
  return {
    closing,
    leave: closing.leave,
    fields: { onFocusCapture },
    /** Closes what is open now, without a question; called late, it closes nothing that was opened since. */
    closeThis: () => ended.current === endedBefore && close(),
  }
}

/** The way out for a button inside, which asks first when something would be lost. On a page it is `close`. */
export const useLeave = (close: () => void) => use(ClosingContext).leave ?? close

/**
 * Has whatever lies around a form, and the browser, ask before they close, as long as there is a question: what was typed
 * would be gone. `true` asks in the usual words. Gives the way out for a button inside.
 */
export function useQuestionBeforeClosing(question?: string | boolean, forget?: () => void) {
  const { watch, leave } = use(ClosingContext)
  useQuestionBeforeUnload(() => Boolean(question))
  const look = useEffectEvent(() => (question ? { question: question === true ? undefined : question, forget } : undefined))
  useEffect(() => watch?.(() => look(), true), [watch])
  return leave
}
