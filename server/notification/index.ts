import { findCard } from '../card/card'
import { slice } from '../card/children'
import type { Resolvers } from '../context'
import { listen } from '../events'
import { cards, groups, memberships, pair, users } from '../records'
import { demand } from '../refusal'
import { actsFor, administersGroup, groupOfCard, isSuperAdmin } from '../rights'
import { currentLink } from './answered'
import { membersOf } from './audience'
import { levelFor, setLevel, settingsOf } from './levels'
import { type NotificationRecord, notifications, type Target } from './notification'
import { deliver, hears, notify } from './notify'
import { occasions } from './occasions'

const PAGE = 30

function pictureOf({ collection, id }: Target) {
  if (collection === 'USER') return users.get(id)?.profile.picture
  if (collection === 'GROUP') return groups.get(id)?.profile.picture
  return collection === 'CONTENT_CARD' ? cards.get(id)?.media?.thumb : null
}

export const notificationResolvers: Resolvers = {
  Query: {
    notificationsForLoggedInUser(_, { limit, offset }, { viewer }) {
      if (!viewer) return []
      const keep = ({ actor, notificationType }: NotificationRecord) => hears(viewer, users.get(actor), notificationType)
      return slice(notifications.walk({ where: { user: viewer._id }, order: '-publish', keep }), limit ?? PAGE, offset)
    },
  },

  Mutation: {
    markNotificationsRead: (_, { read }, { user }) =>
      notifications
        .getAll(read)
        .filter((notification) => notification.user === user._id)
        .map(({ _id, currentUserReadCount }) => notifications.update(_id, { currentUserReadCount: currentUserReadCount + 1 })),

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
      notify('adminAnnouncement', membersOf(card), { actor: user, card, text: message })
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
        demand(userId === context.user._id, 'These are the notifications of somebody else.')
        return listen('notificationAdded', (added) => added.userId === context.viewer?._id)
      },
      resolve: ({ notificationId }: { notificationId: string }) => notifications.get(notificationId),
    },
  },

  User: {
    notificationSettings: (person, _, { viewer }) => (actsFor(viewer, person) ? settingsOf(person._id) : null),
  },

  Notification: {
    messageDetails: (notification) => ({ ...notification.messageDetails, cta: { link: currentLink(notification) } }),
    eventDetails: ({ actor, notificationType, target }) => ({
      actor: users.get(actor),
      action: notificationType,
      target: target && { ...target, picture: pictureOf(target) },
    }),
    currentUserNotificationLevel: ({ user, notificationType, target }) => levelFor(user, notificationType, target?.id),
  },
}
