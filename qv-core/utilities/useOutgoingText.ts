import { type KeyboardEvent, useEffect, useSyncExternalStore } from 'react'
import type { Draft, OutgoingDraft } from './outgoingDraft'

/** The Enter that ends a Japanese word belongs to the word, also where it comes when that is done. */
export const isEnter = ({ key, keyCode, nativeEvent }: KeyboardEvent) => key === 'Enter' && !nativeEvent.isComposing && keyCode !== 229

/** Enter alone begins a new line. */
export const isSendKey = ({ key, ctrlKey, metaKey }: KeyboardEvent) => key === 'Enter' && (ctrlKey || metaKey)

export const useDraftState = <Attachment>({ subscribe, getState }: OutgoingDraft<Attachment>) => useSyncExternalStore(subscribe, getState)

interface OutgoingOptions {
  canBeEmpty?: boolean
  /** Says that something was not sent, when its field is gone. */
  sayFailure?(): void
}

/** A field that sends what is written in it. `field` belongs to the editor. */
export function useOutgoingText<Attachment>(
  outgoing: OutgoingDraft<Attachment>,
  send: (draft: Draft<Attachment>) => Promise<unknown>,
  { canBeEmpty, sayFailure }: OutgoingOptions = {},
) {
  const { draft, editorKey, queue, error } = useDraftState(outgoing)
  const { message: text, attachment } = draft
  useEffect(() => outgoing.show(), [outgoing])
  const isEmpty = !text.trim() && !attachment && !canBeEmpty
  return {
    text,
    attachment,
    isEmpty,
    error,
    field: { defaultValue: text, editorKey, onChange: (getMarkdown: () => string) => outgoing.setMessage(getMarkdown()) },
    submit: () => void (isEmpty || outgoing.submit(send, sayFailure)),
    waiting: queue.filter((entry) => !entry.hasArrived).map((entry) => entry.draft.message),
    isSending: queue.length > 0,
  }
}
