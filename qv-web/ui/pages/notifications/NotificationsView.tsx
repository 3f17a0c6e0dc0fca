import { useTranslation } from 'react-i18next'
import { ClearAllNotificationsButton } from '../../components/notification/ClearAllNotificationsButton'
import NotificationList from '../../components/notification/NotificationList'
import { NotificationSettingsLink } from '../../components/notification/NotificationSettingsLink'
import { usePagedNotifications } from '../../components/notification/usePagedNotifications'
import { LoaderBar } from '../../dsc/feedback/LoaderBar'
import { type PullDownToRefreshProps, withPullDownToRefresh } from '../../dsc/refresh/withPullDownToRefresh'
import './NotificationsView.css'

type NotificationsPageProps = Omit<ReturnType<typeof usePagedNotifications>, 'refetch'> & PullDownToRefreshProps

const NotificationsPage = withPullDownToRefresh(function NotificationsPage(props: NotificationsPageProps) {
  const { list, unreadCount, snoozed, markNotificationsRead, onTouchStart, onTouchMove, onTouchEnd } = props
  const { t } = useTranslation()
  return (
    <div className="notification-page" onTouchStart={onTouchStart} onTouchMove={onTouchMove} onTouchEnd={onTouchEnd}>
      <LoaderBar isLoading={list.isLoading} />
      <header>
        <h1>{t('common:imports.qvWeb.ui.pages.dashboard.notificationsView.section_heading', 'Notifications')}</h1>
        {unreadCount > 0 && <ClearAllNotificationsButton markNotificationsRead={markNotificationsRead} />}
        <NotificationSettingsLink />
      </header>
      <section className="notification-page-card">
        <NotificationList {...{ list, snoozed, markNotificationsRead }} block />
      </section>
    </div>
  )
})

/** All notifications, newest first. */
export default function NotificationsView() {
  return <NotificationsPage {...usePagedNotifications()} />
}
