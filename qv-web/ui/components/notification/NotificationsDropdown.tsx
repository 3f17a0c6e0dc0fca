import { usageMetrics } from 'qv-core/services/metrics'
import type { MouseEvent } from 'react'
import { useTranslation } from 'react-i18next'
import { Link } from 'react-router'
import { BellIcon } from '../../dsc/icons'
import { ErrorBoundary } from '../generic/ErrorBoundary'
import { lazyScreen } from '../generic/lazyScreen'
import { NotificationsBellLink } from '../navigation/NotificationsBellLink'
import { SecondaryNavButton } from '../navigation/SecondaryNavButton'
import { ClearAllNotificationsButton } from './ClearAllNotificationsButton'
import { NotificationSettingsLink } from './NotificationSettingsLink'
import './NotificationsDropdown.css'
import type { useNotificationsDropdown } from './useNotificationsDropdown'

const NotificationList = lazyScreen(() => import('./NotificationList'))

const count = (event: string) => usageMetrics.publishCount(`secondary-navigation-${event}`, 1)

interface NotificationsDropdownProps {
  notifications: ReturnType<typeof useNotificationsDropdown>
  onClickMobile(): void
  showMobile: boolean
  showDesktop: boolean
}

/** The bell icon: links to the notifications page on narrow windows, otherwise opens the latest ones. */
export function NotificationsDropdown({ notifications, onClickMobile, showMobile, showDesktop }: NotificationsDropdownProps) {
  const { t } = useTranslation()
  const {
    unreadCount: unread,
    toggleNotifications: isOpen,
    handleToggle,
    notificationRef,
    list,
    snoozed,
    markNotificationsRead,
  } = notifications
  const title = t('common:imports.qvWeb.ui.components.generic.notifications.notifications.notifications', 'Notifications')

  function pressLink() {
    count('navigate-to-notifications')
    onClickMobile()
  }
  function toggle() {
    count('notifications-dropdown')
    handleToggle()
  }
  /** Closes the dropdown when a link in it is followed. */
  function closeAfterLink({ target }: MouseEvent) {
    if ((target as Element).closest('a')) handleToggle()
  }

  return (
    <>
      <NotificationsBellLink showMobile={showMobile} count={unread} onClick={pressLink} />
      <div ref={notificationRef} className="notifications-dropdown desktop-only">
        <SecondaryNavButton
          showDesktop={showDesktop}
          label={title}
          icon={<BellIcon size={22} />}
          count={unread}
          isExpanded={isOpen}
          onClick={toggle}
        />
        {isOpen && (
          // biome-ignore lint/a11y/useKeyWithClickEvents: following a link by keyboard fires a click too
          <section className="notifications-panel" aria-label={title} onClick={closeAfterLink}>
            <header>
              <h3>{title}</h3>
              {unread > 0 && <ClearAllNotificationsButton markNotificationsRead={markNotificationsRead} />}
              <Link className="notifications-see-all" to="/notifications" onClick={() => count('navigate-to-notifications')}>
                {t('common:imports.qvWeb.ui.components.generic.notifications.notifications.see_all', 'See all')}
              </Link>
              <NotificationSettingsLink />
            </header>
            <ErrorBoundary>
              <NotificationList {...{ list, snoozed, markNotificationsRead }} />
            </ErrorBoundary>
          </section>
        )}
      </div>
    </>
  )
}
