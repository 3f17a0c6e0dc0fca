import type { NotificationChannelType, NotificationType } from 'qv-core/graphql/generated/schemaTypes'
import { brakes } from '../brake'
import { publish } from '../events'
import { type Letter, sendMail } from '../outbox'
import { type CardRecord, type UserRecord, users } from '../records'
import { isSilent, listensTo, type Viewer } from '../rights'
import { newId } from '../store/collection'
import { afterCommit } from '../store/database'
import { moment } from '../store/moment'
import { levelFor } from './levels'
import { type NotificationRecord, notifications } from './notification'
import { type Notice, type Occasions, occasions } from './occasions'
import { pushNotification } from './pushNotification'

const noticeId = (action: NotificationType, key: string, user: string) => `${action}:${key}:${user}`

/** What somebody also gets by mail. */
interface Mail {
  subject: Letter
  text: Letter
}

/**
 * Tells people what happened: `notify('groupAccessApproved', [user._id], { actor: viewer, group })`. Who did it knows it. Who
 * may have closed the page long ago gets a letter beside it.
 */
export function notify<Action extends keyof Occasions>(
  action: Action,
  to: Iterable<string>,
  about: Parameters<Occasions[Action]>[0],
  mail?: Mail,
) {
  const { actor, card } = about as { actor?: UserRecord | null; card?: CardRecord }
  // Who writes without his name rings no more often than others.
  const ringer = actor ?? users.get(card?.author)
  for (const user of new Set(to))
    if (user !== actor?._id) deliver(user, action, actor, occasions[action](about as never, user), mail, ringer)
}

/** Who talks with a hero was let into their conversation. */
export const hears = (person: UserRecord, actor: Viewer, action: NotificationType) =>
  action === 'newMessage' ? !(actor && isSilent(person, actor)) : listensTo(person, actor)

/** Every notice comes this way, on each channel that the person leaves open for it. */
export function deliver(
  user: string,
  action: NotificationType,
  actor: UserRecord | null | undefined,
  notice: Notice,
  mail?: Mail,
  ringer = actor,
): NotificationRecord | undefined {
  const person = users.get(user)
  if (!person || !hears(person, actor ?? undefined, action)) return undefined

  const { target, title, subtitle, body, link, key, repeats, isSaidOnce, namesReceiver } = notice
  const isOpen = (channel: NotificationChannelType) => {
    const level = levelFor(user, action, target?.id, channel)
    return level === 'ON' || (level === 'MENTION' && namesReceiver === true)
  }
  const _id = key && noticeId(action, key, user)
  const known = isSaidOnce && notifications.get(_id)
  if (known) return known
  // How often somebody writes is counted already, and a note to himself disturbs nobody.
  const isCounted = ringer && ringer._id !== user && action !== 'newMessage'
  if (isCounted && !(brakes.ringsAtOne.allows(`${ringer._id} ${user}`) && brakes.rings.allows(ringer._id, ringer))) return undefined
  if (_id) notifications.remove(_id)
  const notification: NotificationRecord = {
    _id: _id ?? newId(),
    user,
    publish: moment(),
    notificationType: action,
    actor: actor?._id ?? null,
    target: target ?? null,
    repeats: repeats ?? null,
    messageDetails: { title, subtitle, body, cta: { link } },
    currentUserReadCount: 0,
  }
  if (isOpen('PUBSUB')) {
    notifications.insert(notification)
    publish('notificationAdded', { notificationId: notification._id, userId: user })
    publish('unreadNotifications', { userId: user, read: [] })
  }
  if (mail && person.email && isOpen('EMAIL')) sendMail(ringer ?? 'town', person.email, mail.subject, mail.text)
  if (isOpen('PUSH')) afterCommit(() => void pushNotification(notification))
  return notification
}

export function markRead(user: string, unread: NotificationRecord[]): NotificationRecord[] {
  const read = unread.map(({ _id, currentUserReadCount }) => notifications.update(_id, { currentUserReadCount: currentUserReadCount + 1 }))
  if (read.length > 0) publish('unreadNotifications', { userId: user, read: read.map(({ _id }) => _id) })
  return read
}

/** Who has a conversation open needs no more notice of it. */
export const forgetNews = (user: string, threadId: string) =>
  markRead(user, notifications.list({ _id: noticeId('newMessage', threadId, user), unread: 1 }))

/** What repeats a message follows its changes, and goes with it. */
export function rewordNotices(source: string, body: string) {
  for (const { _id, messageDetails } of notifications.list({ repeats: source }))
    notifications.update(_id, { messageDetails: { ...messageDetails, body } })
}
export const forgetNotices = (source: string) => notifications.removeWhere({ repeats: source })
