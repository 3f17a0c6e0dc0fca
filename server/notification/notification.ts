import type { Collection as Kind, NotificationMessageDetails, NotificationType } from 'qv-core/graphql/generated/schemaTypes'
import { Collection, type Stored } from '../store/collection'

export interface Target {
  collection: Kind
  id: string
}

/** One person's notice of one thing. */
export interface NotificationRecord extends Stored {
  user: string
  publish: string
  notificationType: NotificationType
  actor: string | null
  target: Target | null
  /** The message or comment whose words it repeats; it goes with them. */
  repeats: string | null
  messageDetails: NotificationMessageDetails
  currentUserReadCount: number
}

export const notifications = new Collection<NotificationRecord>('notifications', { user: 'user', publish: 'publish', repeats: 'repeats' }, [
  ['user', 'publish'],
])
