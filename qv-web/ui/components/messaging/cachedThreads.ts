import type { ApolloCache } from '@apollo/client'
import { prependReference, referenceTo, updateCachedList, withoutReference } from 'qv-core/client/listUpdates'
import type { NotificationLevel } from 'qv-core/graphql/generated/schemaTypes'
import type { MessageThreadFragment } from 'qv-core/graphql/message/generated/fragments'
import { isParticipant } from './threadAppearance'

// Keep the cached inbox in sync with its conversations. An inbox that wasn't loaded needs no update.

const inboxOf = (userId: string) => ({ field: 'getUserMessageThreads', key: { userId }, list: 'threads' })

type Thread = Pick<MessageThreadFragment, '__typename' | '_id'>

export const moveThreadToTop = (cache: ApolloCache, userId: string, thread: Thread) =>
  updateCachedList(cache, inboxOf(userId), (threads) => prependReference(threads, referenceTo(cache, thread)))

/** Applies an update to the cached inbox. If the user is no longer a participant, the conversation and its messages are removed. */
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

/** The mutation returns only the conversation's id, so the user's unread flag is cleared here. */
export const markThreadRead = (cache: ApolloCache, userId: string, threadId: string) =>
  modifyThread(cache, threadId, {
    participants: (participants, { readField }) =>
      (participants as readonly { user: never }[] | null)?.map((participant) =>
        readField('_id', participant.user) === userId ? { ...participant, hasUnreadMessages: false } : participant,
      ) as never,
  })

export const setThreadLevel = (cache: ApolloCache, threadId: string, level: NotificationLevel) =>
  modifyThread(cache, threadId, { currentUserNotificationLevel: () => level })
