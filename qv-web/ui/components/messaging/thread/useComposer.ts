import { useCurrentUser } from 'qv-core/client/currentUser'
import { unsentText } from 'qv-core/utilities/unsentText'
import { joinTexts, useIsLeft, useOutgoingText } from 'qv-core/utilities/useOutgoingText'
import { useQuestionBeforeUnload } from 'qv-core/utilities/useQuestionBeforeUnload'
import { useEffect, useEffectEvent, useRef } from 'react'
import { type MessageDraft, useMessagingActions, useMessagingState } from '../MessagingProvider'
import type { MessageAttachment } from '../messageAttachment'
import type { ThreadMessages } from './useThreadMessages'

/**
 * The message that is being written: a new one begins with its draft, an edited one with its text. What has an attachment
 * already needs no words.
 */
export function useComposer(
  { submitMessageForm, resetMessage }: ThreadMessages['current']['methods'],
  isMessageBeingEdited: boolean,
  hasAttachment: boolean,
) {
  const { threadId, drafts, attachment, messageRef } = useMessagingState()
  const { setMessage, setAttachment, returnToDraft } = useMessagingActions()
  const isLeft = useIsLeft()
  const draft = isMessageBeingEdited ? undefined : drafts[threadId]

  async function send(text: string) {
    try {
      await submitMessageForm(text)
    } catch (error) {
      if (isLeft.current) returnToDraft(threadId, { message: '', attachment })
      else setAttachment((present) => present ?? attachment)
      throw error
    }
  }
  const { currentUser } = useCurrentUser()
  const unsent = unsentText(currentUser?._id ?? '', `message ${threadId}`)
  const beginning = isMessageBeingEdited ? messageRef.current : (draft?.message ?? unsent.read())
  const outgoing = useOutgoingText(send, beginning, {
    canBeEmpty: hasAttachment || attachment !== undefined,
    returnTo(message) {
      returnToDraft(threadId, { message })
      unsent.keep(joinTexts(message, unsent.read()))
    },
  })
  const { text } = outgoing

  useQuestionBeforeUnload(() => text.trim() !== '' || outgoing.isSending)
  const keep = useEffectEvent(() => {
    setMessage(text)
    if (!isMessageBeingEdited) unsent.keep(text)
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: as it is written
  useEffect(() => keep(), [text])

  const takeOver = useEffectEvent((draft: MessageDraft | undefined, isNew: boolean) => {
    if (isNew && draft?.message) outgoing.giveBack(draft.message)
    if (!isNew || draft?.attachment) setAttachment(draft?.attachment)
  })
  const begun = useRef(false)
  useEffect(() => {
    takeOver(draft, begun.current)
    begun.current = true
  }, [draft])

  function submit() {
    outgoing.submit()
    if (!isMessageBeingEdited) resetMessage()
  }
  return { ...outgoing, submit, attachment }
}

/** Shows a file above the message field while it is uploaded. Who leaves meanwhile finds it in the draft. */
export function useUploadedAttachment() {
  const { threadId } = useMessagingState()
  const { setAttachment, returnToDraft } = useMessagingActions()
  const isLeft = useIsLeft()
  return {
    show(attachment: Parameters<typeof setAttachment>[0]) {
      if (!isLeft.current) setAttachment(attachment)
    },
    finish(attachment: MessageAttachment) {
      if (isLeft.current) returnToDraft(threadId, { message: '', attachment })
      else setAttachment(attachment)
    },
  }
}
