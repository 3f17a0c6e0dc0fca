import type { Collection as Kind, NotificationMessageDetails, NotificationType } from 'qv-core/graphql/generated/schemaTypes'
import { Collection, type Stored } from '../store/collection'

export interface Target {
  collection: Kind
  id: string
}

export interface NotificationRecord extends Stored {
  user: string
  publish: string
  notificationType: NotificationType
  actor: string | null
  target: Target | null
  /**
   * Id of the message, comment or post that the notification quotes, or whose author it names. When a message or comment is deleted, so is
   * the notification. When a post is, the notification is hidden, because deleting those of a whole channel would take too long.
   */
  repeats: string | null
  messageDetails: NotificationMessageDetails
  currentUserReadCount: number
}

export const notifications = new Collection<NotificationRecord>(
  'notifications',
  { user: 'user', publish: 'publish', repeats: 'repeats', unread: ({ currentUserReadCount }) => (currentUserReadCount > 0 ? 0 : 1) },
  [
    ['user', 'publish'],
    ['user', 'unread', 'publish'],
  ],
)
