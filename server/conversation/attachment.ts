import type { AddMessageInput } from 'qv-core/graphql/generated/schemaTypes'
import { findCard } from '../card/card'
import { addCard, removeCard } from '../card/tree'
import { cards, type UserRecord } from '../records'
import { demand } from '../refusal'
import { seesCard } from '../rights'
import { ownPicture, safeAddress } from '../safeAddress'
import { newId } from '../store/collection'

/** The `_id` of the card that goes with a message: one that exists, or a new one around an uploaded file. */
export function attach(
  { attachment, attachmentUrl }: Omit<AddMessageInput, 'threadId'>,
  author: UserRecord,
  thread: string,
): string | null {
  if (attachmentUrl) {
    const card = findCard(attachmentUrl)
    // A file that was sent belongs to its own message, and goes with it.
    demand(card && !card.thread && seesCard(author, card), "This card can't be shared.")
    return card._id
  }
  if (!attachment) return null
  const { type, title, link, mediaThumb } = attachment
  demand(type === 'image' || type === 'document', 'Only images and documents can be attached.')
  // Nobody's post: it belongs to the conversation alone.
  const file = addCard({
    url: newId(),
    type,
    thread,
    title,
    links: { source: type === 'image' ? ownPicture(link) : safeAddress(link), title },
    media: { thumb: ownPicture(mediaThumb) },
    library_settings: { displayInNewsfeed: false },
  })
  return file._id
}

/** A file that was sent goes with its message; a card that was shared stays. */
export function detach(attachment: string | null) {
  const card = cards.get(attachment)
  if (card?.thread) removeCard(card)
}
