import type { StreamContentSearchInput } from 'qv-core/graphql/generated/schemaTypes'
import { findEntity } from '../api/entity'
import { comments } from '../conversation/commentRecords'
import { messages, participants, threads } from '../conversation/threadRecords'
import { previewOf } from '../input/plainText'
import { isParticipant, type Viewer } from '../permissions'
import { type CardRecord, cards, groups, users } from '../store/records'

function threadName(viewer: Viewer, id: string): string | null | undefined {
  const thread = threads.get(id)
  if (!thread || !isParticipant(viewer, id)) return null
  const others = participants.list({ thread: id }).filter(({ user }) => user !== viewer?._id)
  const names = others.map(({ user }) => users.get(user)?.profile.full_name).filter(Boolean)
  return thread.displayName ?? groups.get(thread.group)?.profile.full_name ?? names.join(', ')
}

/** A card without text is named after its type, such as "Image". */
const nameOf = ({ title, body, type }: CardRecord) => title || previewOf(body) || type.charAt(0).toUpperCase() + type.slice(1)

/** The name of the record that a notification setting is about. */
export function streamName(viewer: Viewer, { _id, collection }: StreamContentSearchInput): string | null | undefined {
  if (collection === 'MESSAGE_THREAD') return threadName(viewer, _id)
  if (!findEntity(viewer, collection, _id)) return null
  switch (collection) {
    case 'CONTENT_CARD':
      return nameOf(cards.get(_id)!)
    case 'COMMENT':
      return previewOf(comments.get(_id)?.body)
    case 'MESSAGE':
      return previewOf(messages.get(_id)?.text)
    default:
      return (groups.get(_id) ?? users.get(_id))?.profile.full_name
  }
}
