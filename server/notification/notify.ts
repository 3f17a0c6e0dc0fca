import type { NotificationType } from 'qv-core/graphql/generated/schemaTypes'
import { publish } from '../events'
import { type UserRecord, users } from '../records'
import { isSilent, mayAddress, type Viewer } from '../rights'
import { afterCommit } from '../store/database'
import { moment } from '../store/moment'
import { levelFor } from './levels'
import { type NotificationRecord, notifications } from './notification'
import { type Notice, type Occasions, occasions } from './occasions'
import { pushNotification } from './pushNotification'

/** Tells people what happened: `notify('groupAccessApproved', [user._id], { actor: viewer, group })`. Who did it knows it. */
export function notify<Action extends keyof Occasions>(action: Action, to: Iterable<string>, about: Parameters<Occasions[Action]>[0]) {
  const { actor } = about as { actor?: UserRecord | null }
  for (const user of new Set(to)) if (user !== actor?._id) deliver(user, action, actor, occasions[action](about as never, user))
}

/** Nobody hears from whom he has blocked, and a hero from strangers. Who talks with a hero was let into their conversation. */
export const hears = (person: UserRecord, actor: Viewer, action: NotificationType) =>
  !(actor && isSilent(person, actor)) && (action === 'newMessage' || mayAddress(actor, person))

/** Every notice comes this way. */
export function deliver(
  user: string,
  action: NotificationType,
  actor: UserRecord | null | undefined,
  notice: Notice,
): NotificationRecord | undefined {
  const person = users.get(user)
  if (!person || !hears(person, actor ?? undefined, action)) return undefined

  const { target, title, subtitle, body, link, key, repeats, isSaidOnce } = notice
  const _id = key && `${action}:${key}:${user}`
  const known = isSaidOnce && notifications.get(_id)
  if (known) return known
  if (_id) notifications.remove(_id)
  const notification = notifications.insert({
    _id,
    user,
    publish: moment(),
    notificationType: action,
    actor: actor?._id ?? null,
    target: target ?? null,
    repeats: repeats ?? null,
    messageDetails: { title, subtitle, body, cta: { link } },
    currentUserReadCount: 0,
  })
  if (levelFor(user, action, target?.id, 'PUBSUB') !== 'OFF')
    publish('notificationAdded', { notificationId: notification._id, userId: user })
  if (levelFor(user, action, target?.id, 'PUSH') !== 'OFF') afterCommit(() => void pushNotification(notification))
  return notification
}

/** What repeats a message follows its changes, and goes with it. */
export function rewordNotices(source: string, body: string) {
  for (const { _id, messageDetails } of notifications.list({ repeats: source }))
    notifications.update(_id, { messageDetails: { ...messageDetails, body } })
}
export const forgetNotices = (source: string) => notifications.removeWhere({ repeats: source })
