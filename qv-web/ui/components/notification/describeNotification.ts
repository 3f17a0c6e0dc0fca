import { getBrandedConfig } from 'qv-core/config/brandedConfig'
import { NOTIFICATION_ACTIONS } from 'qv-core/rules/notifications'
import { notificationDestination } from 'qv-core/services/push/notificationDestination'
import { parseNotificationLink } from 'qv-core/utilities/notificationLink'
import type { Notification } from './useNotifications'

type Details = Pick<Notification, 'messageDetails' | 'eventDetails'>

const { GROUP_INVITE_REQUEST, GROUP_ACCESS_APPROVED, GROUP_ADMIN_PROMOTED, USER_ACCEPT_CONNECTION } = NOTIFICATION_ACTIONS

const BY_GROUPS: readonly unknown[] = [GROUP_INVITE_REQUEST, GROUP_ACCESS_APPROVED, GROUP_ADMIN_PROMOTED]

/** The picture beside the text: usually of the person who acted, otherwise of the target. Without one, the initials of the person or community. */
export function getNotificationPicture({ eventDetails }: Details, currentUserId?: string) {
  const { actor, action, target } = eventDetails ?? {}
  const isOwn = action === USER_ACCEPT_CONNECTION && actor?._id === currentUserId
  const isGroup = BY_GROUPS.includes(action) || !actor
  const picture = isGroup || isOwn ? target?.picture : actor?.profile?.picture
  return { name: actor?.profile?.full_name ?? getBrandedConfig().siteName, picture, isPerson: !isGroup && actor?.type !== 'group' }
}

const TARGET_PATHS: Partial<Record<string, string>> = { GROUP: '/g/', USER: '/u/', CONTENT_CARD: '/c/', MESSAGE_THREAD: '/messages/' }

/** Where a click on the notification leads: to its link, or to its target if the link is only a command for the buttons. */
export function getNotificationDestination({ messageDetails, eventDetails }: Details) {
  const link = messageDetails?.cta?.link
  const { collection, id } = eventDetails?.target ?? {}
  const [, cardUrl] = (collection === 'COMMENT' && /\/c\/([^/?]+)/.exec(parseNotificationLink(link)?.link ?? '')) || []
  if (cardUrl) return { to: { search: `?showComments=${cardUrl}` } }

  const path = TARGET_PATHS[collection ?? '']
  const to = notificationDestination(link, path && id ? path + id : '#')
  return { to, replace: typeof to !== 'string' }
}
