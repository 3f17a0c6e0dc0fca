import { useCurrentUser } from 'qv-core/client/currentUser'
import { type Draft, outgoingDraftAt } from 'qv-core/utilities/outgoingDraft'
import { isUploading, type MessageAttachment } from './messageAttachment'

export type MessageDraft = Draft<MessageAttachment>

/** A file that was on its way when the page was left never comes. */
const withoutLostFile = (draft: MessageDraft) => (isUploading(draft.attachment) ? { ...draft, attachment: undefined } : draft)

/** What the current user writes in a conversation, or in place of one of his messages; by the id of either. */
export function useMessageDrafts() {
  const { currentUser } = useCurrentUser()
  return (id: string) => outgoingDraftAt<MessageAttachment>(currentUser?._id ?? '', `message ${id}`, withoutLostFile)
}
