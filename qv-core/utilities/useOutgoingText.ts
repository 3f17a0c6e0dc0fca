import { type KeyboardEvent, useEffect, useSyncExternalStore } from 'react'
import type { Draft, OutgoingDraft } from './outgoingDraft'

/**
 * Ignores the Enter key that confirms a word in an input method such as Japanese. Safari sends it after the composition has ended, with key
 * code 229.
 */
export const isEnter = ({ key, keyCode, nativeEvent }: KeyboardEvent) => key === 'Enter' && !nativeEvent.isComposing && keyCode !== 229

/** Ctrl+Enter or Cmd+Enter, which sends even where Enter alone starts a new line. */
export const isSendKey = ({ key, ctrlKey, metaKey }: KeyboardEvent) => key === 'Enter' && (ctrlKey || metaKey)

export const useDraftState = <Attachment>({ subscribe, getState }: OutgoingDraft<Attachment>) => useSyncExternalStore(subscribe, getState)

interface OutgoingOptions {
  canBeEmpty?: boolean
  /** Reports a failure when the input field is no longer mounted. */
  reportFailure?(): void
}

/** An input field that sends its text. Pass `field` to the editor. */
export function useOutgoingText<Attachment>(
  outgoing: OutgoingDraft<Attachment>,
  send: (draft: Draft<Attachment>) => Promise<unknown>,
  { canBeEmpty, reportFailure }: OutgoingOptions = {},
) {
  const { draft, editorKey, queue, error } = useDraftState(outgoing)
  const { message: text, attachment } = draft
  useEffect(() => outgoing.registerField(), [outgoing])
  const isEmpty = !text.trim() && !attachment && !canBeEmpty
  return {
    text,
    attachment,
    isEmpty,
    error,
    field: { defaultValue: text, editorKey, onChange: (getMarkdown: () => string) => outgoing.setMessage(getMarkdown()) },
    submit: () => void (isEmpty || outgoing.submit(send, reportFailure)),
    waiting: queue.filter((entry) => !entry.hasArrived).map((entry) => entry.draft.message),
    isSending: queue.length > 0,
  }
}
