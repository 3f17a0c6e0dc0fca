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
   * Id of the message, comment or post that the notification quotes, or whose author it names. When that is deleted, so is the
   * notification.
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
