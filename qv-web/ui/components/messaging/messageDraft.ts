import { useCurrentUser } from 'qv-core/client/currentUser'
import { type Draft, outgoingDraftAt } from 'qv-core/utilities/outgoingDraft'
import { isUploading, type MessageAttachment } from './messageAttachment'

export type MessageDraft = Draft<MessageAttachment>

/** An upload that was interrupted by leaving the page is lost, so its attachment is dropped. */
const withoutLostFile = (draft: MessageDraft) => (isUploading(draft.attachment) ? { ...draft, attachment: undefined } : draft)

/** The current user's drafts, by the id of the conversation or of the message that they edit. */
export function useMessageDrafts() {
  const { currentUser } = useCurrentUser()
  return (id: string) => outgoingDraftAt<MessageAttachment>(currentUser?._id ?? '', `message ${id}`, withoutLostFile)
}
