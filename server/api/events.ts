import { isDeepStrictEqual } from 'node:util'
import { afterCommit } from '../store/database'

/** What happened, by the field of the subscription that tells it. Receivers read the records anew, with their own eyes. */
export interface Events {
  bookAdded: { bookId: string }
  commentAdded: { commentId: string; cardId: string }
  commentDeleted: { commentId: string; parentId: string | null; cardId: string }
  /** With the person whose place has changed: he hears it wherever he stands now. */
  groupMembershipUpdated: { groupId: string; userId: string }
  messageUpdate: { threadId: string; messageId: string; type: 'ADD' | 'UPDATE' | 'DELETE' }
  newDashboard: { userId: string; groupId: string }
  /** With a person it concerns him alone, and he may be out of it by now. */
  newMessageOnThread: { threadId: string; userId?: string }
  notificationAdded: { notificationId: string; userId: string }
  orderUpdated: { orderId: string }
  /** With what was just read, on whatever device. */
  unreadNotifications: { userId: string; read: string[] }
}

type Listener = (payload: never) => void
const listeners = new Map<keyof Events, Set<Listener>>()

/** Tells everybody who listens, once the running transaction stands. */
export function publish<Topic extends keyof Events>(topic: Topic, payload: Events[Topic]) {
  afterCommit(() => {
    for (const listener of listeners.get(topic) ?? []) afterCommit(() => listener(payload as never))
  })
}

/** All events of one topic that `keep` accepts, until the listener goes away. */
export function listen<Topic extends keyof Events>(
  topic: Topic,
  keep: (payload: Events[Topic]) => boolean,
): AsyncIterableIterator<Events[Topic]> {
  const waiting: Array<Events[Topic]> = []
  let wake: (() => void) | undefined
  let over = false
  const listener = (payload: Events[Topic]) => {
    // Who still has to hear the same reads it as it is by then.
    if (!keep(payload) || waiting.some((each) => isDeepStrictEqual(each, payload))) return
    waiting.push(payload)
    wake?.()
  }
  const topicListeners = listeners.get(topic) ?? new Set<Listener>()
  listeners.set(topic, topicListeners)
  topicListeners.add(listener as Listener)
  const end = () => {
    over = true
    topicListeners.delete(listener as Listener)
    wake?.()
    return Promise.resolve({ done: true as const, value: undefined })
  }
  return {
    async next() {
      while (waiting.length === 0 && !over)
        await new Promise<void>((resolve) => {
          wake = resolve
        })
      const value = waiting.shift()
      return over || value === undefined ? { done: true, value: undefined } : { done: false, value }
    },
    return: end,
    throw: end,
    [Symbol.asyncIterator]() {
      return this
    },
  }
}
