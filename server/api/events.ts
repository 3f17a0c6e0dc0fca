import { isDeepStrictEqual } from 'node:util'
import { afterCommit } from '../store/database'

/** Event payloads, by subscription field. Subscribers read the records themselves, with their own permissions. */
export interface Events {
  bookAdded: { bookId: string }
  commentAdded: { commentId: string; cardId: string }
  commentDeleted: { commentId: string; parentId: string | null; cardId: string }
  /** The user is the person whose membership changed. They get the event even if they are no longer a member. */
  groupMembershipUpdated: { groupId: string; userId: string }
  messageUpdate: { threadId: string; messageId: string; type: 'ADD' | 'UPDATE' | 'DELETE' }
  newDashboard: { userId: string; groupId: string }
  /** With a `userId`, only this person gets the event, even if they have left the conversation. */
  newMessageOnThread: { threadId: string; userId?: string }
  notificationAdded: { notificationId: string; userId: string }
  orderUpdated: { orderId: string }
  /** `read` has the ids of the notifications that were just marked as read, so that the user's other devices update too. */
  unreadNotifications: { userId: string; read: string[] }
}

type Listener = (payload: never) => void
const listeners = new Map<keyof Events, Set<Listener>>()

/** Notifies all listeners after the current transaction has been committed. */
export function publish<Topic extends keyof Events>(topic: Topic, payload: Events[Topic]) {
  afterCommit(() => {
    // Called separately, so that an error in one listener doesn't stop the others.
    for (const listener of listeners.get(topic) ?? []) afterCommit(() => listener(payload as never))
  })
}

/** All events of one topic that match, until the iterator is closed. */
export function listen<Topic extends keyof Events>(
  topic: Topic,
  matches: (payload: Events[Topic]) => boolean,
): AsyncIterableIterator<Events[Topic]> {
  const waiting: Array<Events[Topic]> = []
  let wake: (() => void) | undefined
  let isClosed = false
  const listener = (payload: Events[Topic]) => {
    // Skip an event that equals a waiting one: the subscriber reads the current records anyway.
    if (!matches(payload) || waiting.some((each) => isDeepStrictEqual(each, payload))) return
    waiting.push(payload)
    wake?.()
  }
  const topicListeners = listeners.get(topic) ?? new Set<Listener>()
  listeners.set(topic, topicListeners)
  topicListeners.add(listener as Listener)
  const close = () => {
    isClosed = true
    topicListeners.delete(listener as Listener)
    wake?.()
    return Promise.resolve({ done: true as const, value: undefined })
  }
  return {
    async next() {
      while (waiting.length === 0 && !isClosed)
        await new Promise<void>((resolve) => {
          wake = resolve
        })
      const value = waiting.shift()
      return isClosed || value === undefined ? { done: true, value: undefined } : { done: false, value }
    },
    return: close,
    throw: close,
    [Symbol.asyncIterator]() {
      return this
    },
  }
}
