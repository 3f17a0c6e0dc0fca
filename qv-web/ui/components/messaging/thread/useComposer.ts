import { useOutgoingText } from 'qv-core/utilities/useOutgoingText'
import { useEffect, useEffectEvent, useRef } from 'react'
import { type MessageDraft, useMessagingActions, useMessagingState } from '../MessagingProvider'
import type { MessageAttachment } from '../messageAttachment'
import type { ThreadMessages } from './useThreadMessages'

/** Whether the message field is gone, when something that began in it ends. */
function useIsLeft() {
  const isLeft = useRef(false)
  useEffect(() => {
    isLeft.current = false
    return () => {
      isLeft.current = true
    }
  }, [])
  return isLeft
}

/** The message that is being written: a new one begins with its draft, an edited one with its text. */
export function useComposer({ submitMessageForm }: ThreadMessages['current']['methods'], isMessageBeingEdited: boolean) {
  const { threadId, drafts, attachment, messageRef } = useMessagingState()
  const { setMessage, setAttachment, returnToDraft } = useMessagingActions()
  const isLeft = useIsLeft()
  const draft = isMessageBeingEdited ? undefined : drafts[threadId]

  async function send(text: string) {
    try {
      await submitMessageForm(text)
    } catch (error) {
      if (isLeft.current) returnToDraft(threadId, { message: text, attachment })
      else setAttachment((present) => present ?? attachment)
      throw error
    }
  }
  const beginning = isMessageBeingEdited ? messageRef.current : draft?.message
  const outgoing = useOutgoingText(send, beginning, { canBeEmpty: attachment !== undefined })
  const { text } = outgoing

  useEffect(() => setMessage(text), [text, setMessage])

  const takeOver = useEffectEvent((draft: MessageDraft | undefined, isNew: boolean) => {
    if (isNew && draft?.message) outgoing.giveBack(draft.message)
    if (!isNew || draft?.attachment) setAttachment(draft?.attachment)
  })
  const begun = useRef(false)
  useEffect(() => {
    takeOver(draft, begun.current)
    begun.current = true
  }, [draft])

  return { ...outgoing, attachment }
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
