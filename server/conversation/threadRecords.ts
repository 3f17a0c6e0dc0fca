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
  /** The two of a direct conversation, by which it is found again. */
  between?: string
  /** Who began it. */
  startedBy?: string
  created: string
  /** Moves with everything that happens, and orders the inbox. */
  updated: string
  /** When the newest message came. */
  spoken: string | null
}

export const threads = new Collection<ThreadRecord>('threads', { group: 'group', between: 'between', updated: 'updated' })

/** One person in one conversation. */
export interface ParticipantRecord extends Stored {
  thread: string
  user: string
  since: string
  /** Up to when he has read. */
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

/** The two of a direct conversation, also while one of them has taken it off his list. */
export const directParticipants = (thread: ThreadRecord | undefined) => thread?.between?.split(':') ?? []

/** Makes these people the whole conversation, or changes the place of one `person` alone. What was said before is no news to those who come in. */
export function setParticipants(thread: string, wanted: ReadonlySet<string>, person?: string) {
  const present = participants.list({ thread, user: person })
  for (const { _id, user } of present)
    if (!wanted.has(user)) {
      participants.remove(_id)
      publish('newMessageOnThread', { threadId: thread, userId: user })
    }
  const since = timestamp()
  const known = new Set(present.map(({ user }) => user))
  for (const user of wanted) if (!known.has(user)) participants.insert({ _id: pairId(thread, user), thread, user, since, read: since })
}
