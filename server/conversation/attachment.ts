import type { AddMessageInput } from 'qv-core/graphql/generated/schemaTypes'
import { findCard } from '../card/card'
import { addCard, removeCard } from '../card/tree'
import { ensure } from '../errors'
import { ownPicture, safeUrl } from '../input/safeUrl'
import { canViewCard } from '../permissions'
import { newId } from '../store/collection'
import { cards, type UserRecord } from '../store/records'

/** The `_id` of the card that goes with a message: one that exists, or a new one around an uploaded file. */
export function saveAttachment(
  { attachment, attachmentUrl }: Omit<AddMessageInput, 'threadId'>,
  author: UserRecord,
  thread: string,
): string | null {
  if (attachmentUrl) {
    const card = findCard(attachmentUrl)
    // A file that was sent belongs to its own message, and goes with it.
    ensure(card && !card.thread && canViewCard(author, card), "This card can't be shared.")
    return card._id
  }
  if (!attachment) return null
  const { type, title, link, mediaThumb } = attachment
  ensure(type === 'image' || type === 'document', 'Only images and documents can be attached.')
  // Nobody's post: it belongs to the conversation alone.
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

/** A file that was sent goes with its message; a card that was shared stays. */
export function removeAttachment(attachment: string | null) {
  const card = cards.get(attachment)
  if (card?.thread) removeCard(card)
}
