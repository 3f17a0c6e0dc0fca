import { findCard } from '../card/card'
import { slice } from '../card/children'
import type { Resolvers } from '../context'
import { forMany } from '../errands'
import { type Events, listen } from '../events'
import { cards, groups, memberships, pair, type UserRecord, users } from '../records'
import { demand } from '../refusal'
import { actsFor, administersGroup, groupOfCard, isSuperAdmin, type Viewer } from '../rights'
import { currentLink } from './answered'
import { membersOf } from './audience'
import { loudestLevel, setLevel, settingsOf } from './levels'
import { type NotificationRecord, notifications, type Target } from './notification'
import { deliver, hears, markRead, notify } from './notify'
import { occasions } from './occasions'

const PAGE = 30
const MOST = 200

const isFor =
  (viewer: UserRecord) =>
  ({ actor, notificationType }: NotificationRecord) =>
    hears(viewer, users.get(actor), notificationType)

/** What is listed for a person, the newest first. */
const noticesOf = (viewer: UserRecord, where: { unread?: number } = {}) =>
  notifications.walk({ where: { user: viewer._id, ...where }, order: '-publish', keep: isFor(viewer) })

const countUnread = (viewer: Viewer) => (viewer ? [...noticesOf(viewer, { unread: 1 })].length : 0)

function pictureOf({ collection, id }: Target) {
  if (collection === 'USER') return users.get(id)?.profile.picture
  if (collection === 'GROUP') return groups.get(id)?.profile.picture
  return collection === 'CONTENT_CARD' ? cards.get(id)?.media?.thumb : null
}

const announce = forMany('announcement', ({ actorId, cardId, text }: { actorId: string; cardId: string; text: string }, member) => {
  const [actor, card] = [users.get(actorId), cards.get(cardId)]
  if (actor && card) notify('adminAnnouncement', [member], { actor, card, text })
})

export const notificationResolvers: Resolvers = {
  Query: {
    notificationsForLoggedInUser: (_, { limit, offset }, { viewer }) => (viewer ? slice(noticesOf(viewer), limit ?? PAGE, offset) : []),
    unreadNotificationCount: (_, __, { viewer }) => countUnread(viewer),
  },

  Mutation: {
    /** Of all that were unread the answer holds the newest, more than any list shows. */
    markNotificationsRead(_, { read }, { user }) {
      const chosen = read
        ? notifications.getAll(read).filter((notification) => notification.user === user._id)
        : notifications.list({ user: user._id, unread: 1 }, { order: '-publish' })
      return markRead(user._id, chosen).filter(isFor(user)).slice(0, MOST)
    },

    /** What an administrator writes to one person; everybody may leave a note for himself. */
    addNotification(_, { input: { userId, title, body, link } }, { user }) {
      const receiver = users.get(userId ?? user._id)
      demand(receiver && (receiver._id === user._id || isSuperAdmin(user)), 'Only administrators write to others.')
      demand(!link || /^\/(?![/\\])/.test(link), 'The link has to lead to a page of this site.')
      return deliver(receiver._id, 'adminAnnouncement', user, { title, body, link })
    },

    notifyMembership(_, { input: { groupId, userId } }, { user }) {
      const group = groups.get(groupId)
      demand(group && administersGroup(user, group), 'Only administrators of the group can do this.')
      const member = memberships.get(pair(group._id, userId ?? ''))
      demand(member?.standing === 'member' || member?.standing === 'admin', 'This person is not a member of the group.')
      return deliver(member.user, 'groupAccessApproved', user, occasions.groupAccessApproved({ actor: user, group }))
    },

    addAdminAnnouncement(_, { cardUrl, message }, { user }) {
      const card = findCard(cardUrl)
      const group = card && groupOfCard(card)
      demand(card && (group ? administersGroup(user, group) : isSuperAdmin(user)), 'Only administrators can send an announcement.')
      demand(message.trim(), 'The announcement is empty.')
      announce({ actorId: user._id, cardId: card._id, text: message }, [...new Set(membersOf(card))])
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
        demand(userId === context.user._id, 'These notifications belong to somebody else.')
        return listen('notificationAdded', (added) => added.userId === context.viewer?._id)
      },
      resolve: ({ notificationId }: { notificationId: string }) => notifications.get(notificationId),
    },
    unreadNotifications: {
      subscribe: (_, __, context) => listen('unreadNotifications', ({ userId }) => userId === context.viewer?._id),
      resolve({ read }: Events['unreadNotifications'], _, { user }) {
        return { count: countUnread(user), read: notifications.getAll(read.slice(0, MOST)).filter(isFor(user)) }
      },
    },
  },

  User: {
    notificationSettings: (person, _, { viewer }) => (actsFor(viewer, person) ? settingsOf(person._id) : null),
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
    currentUserNotificationLevel: ({ user, notificationType, target }) => loudestLevel(user, notificationType, target?.id),
  },
}
