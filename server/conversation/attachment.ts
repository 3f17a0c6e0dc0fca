import type { AddMessageInput } from 'qv-core/graphql/generated/schemaTypes'
import { findCard } from '../card/card'
import { addCard, removeCard } from '../card/tree'
import { ensure } from '../errors'
import { ownPicture, safeUrl } from '../input/safeUrl'
import { canViewCard } from '../permissions'
import { newId } from '../store/collection'
import { cards, type UserRecord } from '../store/records'

/** The `_id` of the attached card: an existing one, or a new one for an uploaded file. */
export function saveAttachment(
  { attachment, attachmentUrl }: Omit<AddMessageInput, 'threadId'>,
  author: UserRecord,
  thread: string,
): string | null {
  if (attachmentUrl) {
    const card = findCard(attachmentUrl)
    // A file uploaded to a conversation can't be shared elsewhere, since it is deleted with its message.
    ensure(card && !card.thread && canViewCard(author, card), "This card can't be shared.")
    return card._id
  }
  if (!attachment) return null
  const { type, title, link, mediaThumb } = attachment
  ensure(type === 'image' || type === 'document', 'Only images and documents can be attached.')
  // It has no author, because it belongs to the conversation.
  const file = addCard({
    url: newId(),
    type,
    thread,
    title,
    links: { source: type === 'image' ? ownPicture(link) : safeUrl(link), title },
    media: { thumb: ownPicture(mediaThumb) },
    library_settings: { displayInNewsfeed: false },
  })
  return file._id
}

/** An uploaded file is deleted with its message, while a shared card stays. */
export function removeAttachment(attachment: string | null) {
  const card = cards.get(attachment)
  if (card?.thread) removeCard(card)
}
