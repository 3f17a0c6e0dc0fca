import { useCurrentUser } from 'qv-core/client/currentUser'
import { type Draft, getOutgoingDraft } from 'qv-core/utilities/outgoingDraft'
import { isUploading, type MessageAttachment } from './messageAttachment'

export type MessageDraft = Draft<MessageAttachment>

/** Drops an attachment whose upload was interrupted by leaving the page. */
const withoutLostUpload = (draft: MessageDraft) => (isUploading(draft.attachment) ? { ...draft, attachment: undefined } : draft)

/** The current user's drafts, by the id of the conversation or of the message that they edit. */
export function useMessageDrafts() {
  const { currentUser } = useCurrentUser()
  return (id: string) => getOutgoingDraft<MessageAttachment>(currentUser?._id ?? '', `message ${id}`, withoutLostUpload)
}
