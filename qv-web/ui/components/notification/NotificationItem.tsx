import { useCurrentUser } from 'qv-core/client/currentUser'
import { NOTIFICATION_ACTIONS } from 'qv-core/rules/notifications'
import { memo, useId } from 'react'
import { useTranslation } from 'react-i18next'
import { Link } from 'react-router'
import { FadeInOut } from '../../dsc/feedback/FadeInOut'
import { ClockIcon } from '../../dsc/icons'
import { Avatar } from '../../dsc/image/Avatar'
import { MarkdownText } from '../../dsc/markdown/MarkdownText'
import { DropdownMenu } from '../../dsc/menu/DropdownMenu'
import { useAction } from '../generic/useAction'
import { useErrorToast } from '../generic/useErrorToast'
import { getNotificationDestination, getNotificationPicture } from './describeNotification'
import { NotificationAction } from './NotificationAction'
import './NotificationItem.css'
import { TimeAgo } from '../../dsc/time/TimeAgo'
import { isUnread, type Notification, type Notifications } from './useNotifications'
import { ITEM_DROPDOWN } from './useNotificationsDropdown'
import { useSnooze } from './useSnooze'
import { useSwitchGroup } from './useSwitchGroup'

const { NEW_MESSAGE, GROUP_ACCESS_APPROVED, GROUP_ADMIN_PROMOTED } = NOTIFICATION_ACTIONS

interface NotificationItemProps extends Pick<Notifications, 'markNotificationsRead'> {
  notification: Notification
  snoozed: boolean
  /** For the notifications page, which has more room than the dropdown. */
  block?: boolean
}

/** One notification. The whole row links to its subject. */
export const NotificationItem = memo(function NotificationItem(props: NotificationItemProps) {
  const { notification, snoozed, block, markNotificationsRead } = props
  const { t } = useTranslation()
  const { currentUser } = useCurrentUser()
  const textId = useId()
  const switchGroup = useSwitchGroup()
  const [toggleSnooze] = useAction(useSnooze(notification, snoozed))
  const showError = useErrorToast()
  const { _id, publish, messageDetails, eventDetails } = notification
  const { action, target } = eventDetails ?? {}

  function open() {
    markNotificationsRead([_id]).catch(showError)
    if (target?.id && (action === GROUP_ACCESS_APPROVED || action === GROUP_ADMIN_PROMOTED)) switchGroup(target.id).catch(showError)
  }

  const getMenu = () => [
    {
      id: 1,
      title: snoozed
        ? t('common:imports.qvWeb.ui.components.messaging.message.quick_menu.unsnooze', 'Unsnooze')
        : t('common:imports.qvWeb.ui.components.messaging.message.quick_menu.snooze', 'Snooze for 24 hours'),
      iconKey: 'Snooze for 24 hours',
      onClick: toggleSnooze,
    },
  ]
  return (
    <li
      className={`notification-container ${block ? 'block-item' : ''} ${isUnread(notification) ? 'new-notification' : 'read-notification'}`}
    >
      <Link className="notification-item-link" aria-labelledby={textId} {...getNotificationDestination(notification)} onClick={open} />
      <div className="notification-picture">
        <Avatar {...getNotificationPicture(notification, currentUser?._id)} />
        <FadeInOut show={snoozed} className="snooze-overlay">
          <ClockIcon />
        </FadeInOut>
      </div>
      <div className="notification-content">
        <div id={textId} className="notification-words" dir="auto">
          {action === NEW_MESSAGE && messageDetails?.subtitle && <strong>{messageDetails.subtitle}: </strong>}
          <MarkdownText text={messageDetails?.body ?? ''} />
        </div>
        {publish && <TimeAgo isShort date={publish} />}
        <NotificationAction notification={notification} markNotificationsRead={markNotificationsRead} />
      </div>
      <DropdownMenu menuList={getMenu} extraMenuClasses={ITEM_DROPDOWN} />
    </li>
  )
})
