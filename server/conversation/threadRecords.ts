import type { MessageThreadType } from 'qv-core/graphql/generated/schemaTypes'
import { publish } from '../api/events'
import { Collection, type Stored } from '../store/collection'
import { pairId } from '../store/records'
import { timestamp } from '../store/timestamp'

export interface ThreadRecord extends Stored {
  threadType: MessageThreadType
  displayName: string | null
  displayIcon: string | null
  group: string | null
  /** The ids of both people in a direct conversation, to find it again. */
  between?: string
  startedBy?: string
  created: string
  /** When the latest message was sent, or the conversation was changed. The inbox is sorted by it. */
  updated: string
  /** When the latest message was sent. */
  spoken: string | null
}

export const threads = new Collection<ThreadRecord>('threads', { group: 'group', between: 'between', updated: 'updated' })

export interface ParticipantRecord extends Stored {
  thread: string
  user: string
  since: string
  /** The participant has read all messages up to this time. */
  read: string | null
}

export const participants = new Collection<ParticipantRecord>('participants', { thread: 'thread', user: 'user', since: 'since' }, [
  ['thread', 'since'],
])

export interface MessageRecord extends Stored {
  thread: string
  author: string
  text: string
  /** The `_id` of a card. */
  attachment: string | null
  created: string
  updated: string
}

export const messages = new Collection<MessageRecord>('messages', { thread: 'thread', created: 'created' }, [['thread', 'created']])

export const hasUnread = ({ thread, read }: ParticipantRecord) => (threads.get(thread)?.spoken ?? '') > (read ?? '')

/** Both people of a direct conversation, even if one of them has left it. */
export const directParticipants = (thread: ThreadRecord | undefined) => thread?.between?.split(':') ?? []

/**
 * Sets the participants of a conversation. If `person` is given, only that person is added or removed. For people who join, earlier
 * messages don't count as unread.
 */
export function setParticipants(thread: string, next: ReadonlySet<string>, person?: string) {
  const current = participants.list({ thread, user: person })
  for (const { _id, user } of current)
    if (!next.has(user)) {
      participants.remove(_id)
      publish('newMessageOnThread', { threadId: thread, userId: user })
    }
  const since = timestamp()
  const currentIds = new Set(current.map(({ user }) => user))
  for (const user of next) if (!currentIds.has(user)) participants.insert({ _id: pairId(thread, user), thread, user, since, read: since })
}
