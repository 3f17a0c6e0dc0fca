import type { ApolloCache } from '@apollo/client'
import { dropById, putFirst } from 'qv-core/client/listUpdates'
import type { NotificationLevel } from 'qv-core/graphql/generated/schemaTypes'
import type { MessageThreadFragment } from 'qv-core/graphql/message/generated/fragments'
import { GetUserMessageThreads } from 'qv-core/graphql/message/generated/queries'
import { takesPart } from './threadLook'

// How the inbox follows what happens to a conversation. An inbox that wasn't loaded needs no change.

type Threads = MessageThreadFragment[] | null | undefined

function updateInbox(cache: ApolloCache, userId: string, change: (threads: Threads) => MessageThreadFragment[]) {
  cache.updateQuery({ query: GetUserMessageThreads, variables: { userId }, overwrite: true }, (data) => {
    const page = data?.getUserMessageThreads
    return page && { getUserMessageThreads: { ...page, threads: change(page.threads) } }
  })
}

export const putThreadFirst = (cache: ApolloCache, userId: string, thread: MessageThreadFragment) =>
  updateInbox(cache, userId, (threads) => putFirst(threads, thread))

/** What is told of a conversation. Who was put out of it hears it too, and nothing that was said there stays with him. */
export function followThread(cache: ApolloCache, userId: string, thread: MessageThreadFragment) {
  if (takesPart(thread, userId)) return putThreadFirst(cache, userId, thread)
  updateInbox(cache, userId, (threads) => dropById(threads, thread._id))
  cache.evict({ id: 'ROOT_QUERY', fieldName: 'getMessagesForThread', args: { threadId: thread._id } })
}

export function dropThread(cache: ApolloCache, userId: string, threadId: string) {
  updateInbox(cache, userId, (threads) => dropById(threads, threadId))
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
