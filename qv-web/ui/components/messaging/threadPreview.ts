import type { MessageThreadFragment } from 'qv-core/graphql/message/generated/fragments'
import { getOtherPeople } from './threadAppearance'

const LENGTH = 50

const shorten = (text: string) => (text.length > LENGTH ? `${text.slice(0, LENGTH).trim()}...` : text)

interface PreviewTexts {
  newConversation: string
  attachment: string
  /** The author's name if their account no longer exists. */
  nobody: string
  own(text: string): string
}

/** The line below a conversation's name: its newest message and author. */
export function getThreadPreview(
  thread: Pick<MessageThreadFragment, 'participants' | 'messages'>,
  userId: string,
  toPlainText: (markdown: string) => string,
  texts: PreviewTexts,
): string {
  const newest = thread.messages?.messages?.[0]
  if (!newest) return texts.newConversation
  const text = toPlainText(newest.text ?? '') || texts.attachment
  if (newest.author?._id === userId) return shorten(texts.own(text))
  if (getOtherPeople(thread, userId).length === 1) return shorten(text)
  return shorten(`${newest.author?.profile?.first_name || texts.nobody}: ${text}`)
}
