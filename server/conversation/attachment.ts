import type { AddMessageInput } from 'qv-core/graphql/generated/schemaTypes'
import { findCard } from '../card/card'
import { cards, type UserRecord } from '../records'
import { demand } from '../refusal'
import { seesCard } from '../rights'
import { safeAddress } from '../safeAddress'
import { newId } from '../store/collection'
import { moment } from '../store/moment'

/** The `_id` of the card that goes with a message: one that exists, or a new one around an uploaded file. */
export function attach(
  { attachment, attachmentUrl }: Omit<AddMessageInput, 'threadId'>,
  author: UserRecord,
  thread: string,
): string | null {
  if (attachmentUrl) {
    const card = findCard(attachmentUrl)
    demand(card && seesCard(author, card), "This card can't be shared.")
    return card._id
  }
  if (!attachment) return null
  const { type, title, link, mediaThumb } = attachment
  demand(type === 'image' || type === 'document', 'Only images and documents can be attached.')
  const file = cards.insert({
    url: newId(),
    type,
    parent: null,
    shelf: null,
    // Nobody's post: it belongs to the conversation alone.
    author: null,
    thread,
    title,
    links: { source: safeAddress(link), title },
    media: { thumb: safeAddress(mediaThumb) },
    date: { publish: moment() },
    library_settings: { displayInNewsfeed: false },
  })
  return file._id
}

/** A file that was sent goes with its message; a card that was shared stays. */
export function detach(attachment: string | null) {
  if (attachment && cards.get(attachment)?.thread) cards.remove(attachment)
}
