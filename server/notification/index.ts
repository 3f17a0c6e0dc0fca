import type { Resolvers } from '../api/context'
import { type Events, listen } from '../api/events'
import { findCard } from '../card/card'
import { slice } from '../card/children'
import { ensure } from '../errors'
import { canActFor, groupOfCard, isGroupAdmin, isSuperAdmin, type Viewer } from '../permissions'
import { defineJob } from '../scheduling/backgroundJobs'
import { cards, groups, memberships, pairId, type UserRecord, users } from '../store/records'
import { membersOf } from './audience'
import { currentLink } from './currentLink'
import { highestLevel, setLevel, settingsOf } from './levels'
import { type NotificationRecord, notifications, type Target } from './notificationRecords'
import { canReceive, deliver, markRead, notify } from './notify'
import { templates } from './templates'

const PAGE_SIZE = 30
const MAX_LISTED = 200

const isFor =
  (viewer: UserRecord) =>
  ({ actor, notificationType, target, repeats }: NotificationRecord) => {
    const quotesDeletedPost = repeats && target?.collection === 'CONTENT_CARD' && !cards.get(repeats)
    return !quotesDeletedPost && canReceive(viewer, users.get(actor), notificationType)
  }

const notificationsOf = (viewer: UserRecord, where: { unread?: number } = {}) =>
  notifications.walk({ where: { user: viewer._id, ...where }, order: '-publish', filter: isFor(viewer) })

const countUnread = (viewer: Viewer) => (viewer ? [...notificationsOf(viewer, { unread: 1 })].length : 0)

function pictureOf({ collection, id }: Target) {
  if (collection === 'USER') return users.get(id)?.profile.picture
  if (collection === 'GROUP') return groups.get(id)?.profile.picture || groups.get(id)?.profile.coverPhoto
  return collection === 'CONTENT_CARD' ? cards.get(id)?.media?.thumb : null
}

const notifyOfAnnouncement = defineJob(
  'announcement',
  ({ actorId, cardId, text }: { actorId: string; cardId: string; text: string }, member) => {
    const [actor, card] = [users.get(actorId), cards.get(cardId)]
    if (actor && card) notify('adminAnnouncement', [member], { actor, card, text })
  },
)

export const notificationResolvers: Resolvers = {
  Query: {
    notificationsForLoggedInUser: (_, { limit, offset }, { viewer }) =>
      viewer ? slice(notificationsOf(viewer), limit ?? PAGE_SIZE, offset) : [],
    unreadNotificationCount: (_, __, { viewer }) => countUnread(viewer),
  },

  Mutation: {
    /** Returns the newest of the notifications that were marked as read, which is enough to update every list. */
    markNotificationsRead(_, { read }, { user }) {
      const chosen = read
        ? notifications.getAll(read).filter((notification) => notification.user === user._id)
        : notifications.list({ user: user._id, unread: 1 }, { order: '-publish' })
      return markRead(user._id, chosen).filter(isFor(user)).slice(0, MAX_LISTED)
    },

    /** Super admins can notify anybody. Others can only leave a note for themselves. */
    addNotification(_, { input: { userId, title, body, link } }, { user }) {
      const recipient = users.get(userId ?? user._id)
      ensure(recipient && (recipient._id === user._id || isSuperAdmin(user)), 'Only administrators can send notifications to others.')
      ensure(!link || /^\/(?![/\\])/.test(link), 'The link has to lead to a page of this site.')
      return deliver(recipient._id, 'adminAnnouncement', user, { title, body, link })
    },

    notifyMembership(_, { input: { groupId, userId } }, { user }) {
      const group = groups.get(groupId)
      ensure(group && isGroupAdmin(user, group), 'Only administrators of the group can do this.')
      const member = memberships.get(pairId(group._id, userId ?? ''))
      ensure(member?.standing === 'member' || member?.standing === 'admin', 'This person is not a member of the group.')
      return deliver(member.user, 'groupAccessApproved', user, templates.groupAccessApproved({ actor: user, group }))
    },

    addAdminAnnouncement(_, { cardUrl, message }, { user }) {
      const card = findCard(cardUrl)
      const group = card && groupOfCard(card)
      ensure(card && (group ? isGroupAdmin(user, group) : isSuperAdmin(user)), 'Only administrators can send an announcement.')
      ensure(message.trim(), 'The announcement is empty.')
      notifyOfAnnouncement({ actorId: user._id, cardId: card._id, text: message }, [...new Set(membersOf(card))])
      return true
    },

    setUserNotificationSettings(_, { input }, { user }) {
      setLevel(user._id, input)
      return user
    },
    bulkSetUserNotificationSettings(_, { settings }, { user }) {
      for (const input of settings.settings) setLevel(user._id, input)
      return user
    },
  },

  Subscription: {
    notificationAdded: {
      subscribe(_, { userId }, context) {
        ensure(userId === context.user._id, 'These notifications belong to somebody else.')
        return listen('notificationAdded', (added) => added.userId === context.viewer?._id)
      },
      resolve: ({ notificationId }: { notificationId: string }) => notifications.get(notificationId),
    },
    unreadNotifications: {
      subscribe: (_, __, context) => listen('unreadNotifications', ({ userId }) => userId === context.viewer?._id),
      resolve({ read }: Events['unreadNotifications'], _, { user }) {
        return { count: countUnread(user), read: notifications.getAll(read.slice(0, MAX_LISTED)).filter(isFor(user)) }
      },
    },
  },

  User: {
    notificationSettings: (person, _, { viewer }) => (canActFor(viewer, person) ? settingsOf(person._id) : null),
  },

  Notification: {
    messageDetails(notification) {
      const link = currentLink(notification)
      return { ...notification.messageDetails, cta: { label: link && 'View', link } }
    },
    eventDetails: ({ actor, notificationType, target }) => ({
      actor: users.get(actor),
      action: notificationType,
      target: target && { ...target, picture: pictureOf(target) },
    }),
    currentUserNotificationLevel: ({ user, notificationType, target }) => highestLevel(user, notificationType, target?.id),
  },
}
