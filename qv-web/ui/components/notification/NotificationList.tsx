import { useTranslation } from 'react-i18next'
import { LoadingIndicator } from '../../dsc/feedback/LoadingIndicator'
import { type ListState, PagedList } from '../generic/PagedList'
import { NotificationItem } from './NotificationItem'
import type { Notification, Notifications } from './useNotifications'

interface NotificationListProps extends Pick<Notifications, 'snoozed' | 'markNotificationsRead'> {
  list: ListState<Notification>
  block?: boolean
}

export default function NotificationList({ list, snoozed, ...row }: NotificationListProps) {
  const { t } = useTranslation('common', { keyPrefix: 'global.introContentErr.no_notifications' })
  const empty = {
    declaration: t('declaration', 'Nothing new'),
    instruction: t('instruction', 'When somebody writes to you or needs your answer, you will see it here.'),
  }
  return (
    <PagedList list={list} empty={empty} skeleton={<LoadingIndicator shape="rows" />}>
      {(notifications) => (
        <ul className="notifications-list">
          {notifications.map((notification) => (
            <NotificationItem key={notification._id} notification={notification} snoozed={snoozed(notification)} {...row} />
          ))}
        </ul>
      )}
    </PagedList>
  )
}
