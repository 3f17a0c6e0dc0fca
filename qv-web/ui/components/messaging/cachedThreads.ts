import type { ApolloCache } from '@apollo/client'
import { prependReference, referenceTo, updateCachedList, withoutReference } from 'qv-core/client/listUpdates'
import type { NotificationLevel } from 'qv-core/graphql/generated/schemaTypes'
import type { MessageThreadFragment } from 'qv-core/graphql/message/generated/fragments'
import { isParticipant } from './threadLook'

// How the inbox follows what happens to a conversation. An inbox that wasn't loaded needs no change.

const inboxOf = (userId: string) => ({ field: 'getUserMessageThreads', key: { userId }, member: 'threads' })

type Thread = Pick<MessageThreadFragment, '__typename' | '_id'>

export const moveThreadToTop = (cache: ApolloCache, userId: string, thread: Thread) =>
  updateCachedList(cache, inboxOf(userId), (threads) => prependReference(threads, referenceTo(cache, thread)))

/** What is told of a conversation. Who was put out of it hears it too, and nothing that was said there stays with him. */
export function updateThread(cache: ApolloCache, userId: string, thread: MessageThreadFragment) {
  if (isParticipant(thread, userId)) return moveThreadToTop(cache, userId, thread)
  updateCachedList(cache, inboxOf(userId), (threads) => withoutReference(threads, referenceTo(cache, thread)))
  cache.evict({ id: 'ROOT_QUERY', fieldName: 'getMessagesForThread', args: { threadId: thread._id } })
}

export function evictThread(cache: ApolloCache, threadId: string) {
  cache.evict({ id: cache.identify({ __typename: 'MessageThread', _id: threadId }) })
  cache.gc()
}

const modifyThread = (cache: ApolloCache, threadId: string, fields: Parameters<typeof cache.modify<MessageThreadFragment>>[0]['fields']) =>
  cache.modify<MessageThreadFragment>({ id: cache.identify({ __typename: 'MessageThread', _id: threadId }), fields })

/** The reply to a mark names the conversation alone: its flag for this person is taken away here. */
export const markThreadRead = (cache: ApolloCache, userId: string, threadId: string) =>
  modifyThread(cache, threadId, {
    participants: (participants, { readField }) =>
      (participants as readonly { user: never }[] | null)?.map((participant) =>
        readField('_id', participant.user) === userId ? { ...participant, hasUnreadMessages: false } : participant,
      ) as never,
  })

export const setThreadLevel = (cache: ApolloCache, threadId: string, level: NotificationLevel) =>
  modifyThread(cache, threadId, { currentUserNotificationLevel: () => level })
