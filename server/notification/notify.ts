import type { NotificationChannelType, NotificationType } from 'qv-core/graphql/generated/schemaTypes'
import { publish } from '../api/events'
import { rateLimits } from '../limits/rateLimits'
import { type MailText, sendMail } from '../mail/sendMail'
import { canBeNotifiedBy, isContentHidden, type Viewer } from '../permissions'
import { newId } from '../store/collection'
import { afterCommit } from '../store/database'
import { type CardRecord, type UserRecord, users } from '../store/records'
import { timestamp } from '../store/timestamp'
import { levelFor } from './levels'
import { type NotificationRecord, notifications } from './notificationRecords'
import { pushNotification } from './pushNotification'
import { type NotificationContent, type Templates, templates } from './templates'

const notificationId = (action: NotificationType, key: string, user: string) => `${action}:${key}:${user}`

interface Mail {
  subject: MailText
  text: MailText
}

/**
 * Notifies people of an event: `notify('groupAccessApproved', [user._id], { actor: viewer, group })`. The actor isn't notified. Add an
 * email if the recipients may have left the site long ago.
 */
export function notify<Action extends keyof Templates>(
  action: Action,
  recipients: Iterable<string>,
  about: Parameters<Templates[Action]>[0],
  mail?: Mail,
) {
  const { actor, card } = about as { actor?: UserRecord | null; card?: CardRecord }
  // Anonymous posts count towards the rate limit of their real author.
  const sender = actor ?? users.get(card?.author)
  for (const user of new Set(recipients))
    if (user !== actor?._id) deliver(user, action, actor, templates[action](about as never, user), mail, sender)
}

/**
 * Whether the person may get a notification from the actor. Heroes get messages even from people who can't contact them otherwise, because
 * everybody in their conversations was approved. Admins always learn who has joined their group: by blocking them, a stranger who has
 * guessed the invite code could stay unnoticed.
 */
export function canReceive(person: UserRecord, actor: Viewer, action: NotificationType) {
  if (action === 'groupInviteAccepted') return true
  return action === 'newMessage' ? !(actor && isContentHidden(person, actor)) : canBeNotifiedBy(person, actor)
}

/** Sends a notification on all channels that the recipient has turned on for it. */
export function deliver(
  user: string,
  action: NotificationType,
  actor: UserRecord | null | undefined,
  notice: NotificationContent,
  mail?: Mail,
  sender = actor,
): NotificationRecord | undefined {
  const person = users.get(user)
  if (!person || !canReceive(person, actor ?? undefined, action)) return undefined

  const { target, title, subtitle, body, link, key, repeats, isSentOnce, isReport, mentionsRecipient } = notice
  const isEnabled = (channel: NotificationChannelType) => {
    const level = levelFor(user, action, target?.id, channel)
    return level === 'ON' || (level === 'MENTION' && mentionsRecipient === true)
  }
  const _id = key && notificationId(action, key, user)
  const existing = isSentOnce && notifications.get(_id)
  if (existing) return existing
  // Messages have their own rate limit, and notes to oneself disturb nobody.
  const isRateLimited = sender && sender._id !== user && action !== 'newMessage'
  // Reports, and people who join, are counted separately, so that admins also learn of them after many comments and votes.
  const source = `${isReport || action === 'groupInviteAccepted' ? `${action} by ` : ''}${sender?._id}`
  if (
    isRateLimited &&
    !(rateLimits.notificationsToOne.tryConsume(`${source} ${user}`) && rateLimits.notifications.tryConsume(source, sender))
  )
    return undefined
  if (_id) notifications.remove(_id)
  const notification: NotificationRecord = {
    _id: _id ?? newId(),
    user,
    publish: timestamp(),
    notificationType: action,
    actor: actor?._id ?? null,
    target: target ?? null,
    repeats: repeats ?? null,
    messageDetails: { title, subtitle, body, cta: { link } },
    currentUserReadCount: 0,
  }
  if (isReport || isEnabled('PUBSUB')) {
    notifications.insert(notification)
    publish('notificationAdded', { notificationId: notification._id, userId: user })
    publish('unreadNotifications', { userId: user, read: [] })
  }
  // Users can unsubscribe from emails through the API, but the settings page has no switch for it.
  if (mail && person.email && isEnabled('EMAIL')) {
    // Anybody can sign up with a stranger's address, and let many other accounts notify it.
    if (person.isVerified || rateLimits.emailsToOneFromAll.tryConsume(`notifications to ${person.email}`))
      sendMail(sender ?? 'system', person.email, mail.subject, mail.text)
  }
  if (isEnabled('PUSH')) afterCommit(() => void pushNotification(notification))
  return notification
}

/** Reports of abuse have no actor, so that they arrive even if the reporter and the reviewer have blocked each other. */
export function deliverReport(reporter: UserRecord, reviewers: string[], action: NotificationType, notice: NotificationContent) {
  for (const reviewer of reviewers) deliver(reviewer, action, null, { ...notice, isReport: true }, undefined, reporter)
}

export function markRead(user: string, unread: NotificationRecord[]): NotificationRecord[] {
  const read = unread.map(({ _id, currentUserReadCount }) => notifications.update(_id, { currentUserReadCount: currentUserReadCount + 1 }))
  if (read.length > 0) publish('unreadNotifications', { userId: user, read: read.map(({ _id }) => _id) })
  return read
}

/** To be called when the user reads the conversation. */
export const markThreadNotificationsRead = (user: string, threadId: string) =>
  markRead(user, notifications.list({ _id: notificationId('newMessage', threadId, user), unread: 1 }))

/** Updates the notifications that quote a message after it was edited. */
export function updateNotificationText(source: string, body: string) {
  for (const { _id, messageDetails } of notifications.list({ repeats: source }))
    notifications.update(_id, { messageDetails: { ...messageDetails, body } })
}
export const removeNotifications = (source: string) => notifications.removeWhere({ repeats: source })
