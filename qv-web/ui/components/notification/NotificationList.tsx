import type { Ref } from 'react'
import { useTranslation } from 'react-i18next'
import { EmptyState } from '../../dsc/feedback/EmptyState'
import { LoadingIndicator } from '../../dsc/feedback/LoadingIndicator'
import { NotificationItem } from './NotificationItem'
import type { Notifications } from './useNotifications'

interface NotificationListProps extends Omit<Notifications, 'unreadNotifications' | 'refetch'> {
  block?: boolean
  /** Takes the last row. */
  lastRef?: Ref<HTMLLIElement>
}

export default function NotificationList(props: NotificationListProps) {
  const { notifications, loading, error, snoozed, markNotificationsRead, block, lastRef } = props
  const { t } = useTranslation('common', { keyPrefix: 'global.introContentErr' })
  if (notifications.length === 0) {
    if (error)
      return (
        <EmptyState
          type="error"
          declaration={t('declaration', "Something isn't right here")}
          instruction={t('notifications_failed', 'Your notifications could not be loaded.')}
        />
      )
    if (loading) return <LoadingIndicator />
    return (
      <EmptyState
        type="nocontent"
        declaration={t('no_notifications.declaration', 'Nothing new')}
        instruction={t('no_notifications.instruction', 'When somebody writes to you or needs your answer, you will see it here.')}
      />
    )
  }
  return (
    <ul className="notifications-list">
      {notifications.map((notification, index) => (
        <NotificationItem
          key={notification._id}
          ref={index === notifications.length - 1 ? lastRef : undefined}
          notification={notification}
          snoozed={snoozed(notification)}
          block={block}
          markNotificationsRead={markNotificationsRead}
        />
      ))}
      {loading && (
        <li className="notifications-loading-indicator">
          <LoadingIndicator size="small" />
        </li>
      )}
    </ul>
  )
}
