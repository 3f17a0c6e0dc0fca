import { Role } from 'qv-core/graphql/generated/schemaTypes'
import {
  useAddUserToGroupMutation,
  useUpdateConnectionMutation,
  useUpdateUserRoleForUrlMutation,
} from 'qv-core/graphql/user/generated/mutations'
import { NOTIFICATION_ACTIONS } from 'qv-core/rules/notifications'
import { parseNotificationLink } from 'qv-core/utilities/notificationLink'
import { type ComponentType, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { useNavigate } from 'react-router'
import { Button, ButtonLink } from '../../dsc/button/Button'
import { IconButton } from '../../dsc/button/IconButton'
import { LoaderBar } from '../../dsc/feedback/LoaderBar'
import { CheckmarkIcon, CloseIcon } from '../../dsc/icons'
import { useAction } from '../generic/useAction'
import { getConnectionResponses } from './connectionResponses'
import type { Notification, Notifications } from './useNotifications'
import { useSwitchGroup } from './useSwitchGroup'

interface NotificationActionProps extends Pick<Notifications, 'markNotificationsRead'> {
  notification: Notification
}

interface ResponseProps {
  notification: Notification
  /** Runs the action, then marks the notification as read. */
  respond(work?: () => Promise<unknown>): void
}

const RESPONSES: Partial<Record<string, ComponentType<ResponseProps>>> = {
  [NOTIFICATION_ACTIONS.USER_REQUEST_CONNECTION]: ConnectionResponse,
  [NOTIFICATION_ACTIONS.CARD_ACCESS_REQUEST]: CardAccessResponse,
  [NOTIFICATION_ACTIONS.GROUP_ACCESS_REQUEST]: GroupResponse,
  [NOTIFICATION_ACTIONS.GROUP_INVITE_REQUEST]: GroupResponse,
}

/** Buttons to respond to a notification directly in the list. */
export function NotificationAction({ notification, markNotificationsRead }: NotificationActionProps) {
  const [respond, { isRunning }] = useAction(async (work?: () => Promise<unknown>) => {
    await work?.()
    await markNotificationsRead([notification._id])
  })
  const Response = RESPONSES[notification.eventDetails?.action ?? '']
  if (!Response) return null

  return (
    <fieldset className="notification-action" disabled={isRunning}>
      <LoaderBar isLoading={isRunning} />
      <Response notification={notification} respond={respond} />
    </fieldset>
  )
}

const Done = ({ children }: { children: string }) => (
  <span className="notification-done">
    <CheckmarkIcon size={16} />
    {children}
  </span>
)

function ConnectionResponse({ notification, respond }: ResponseProps) {
  const { t } = useTranslation()
  const [updateConnection] = useUpdateConnectionMutation()
  const { actor } = notification.eventDetails ?? {}
  if (!actor?.socialActionsAllowed) return null
  const { isConnected, action, canReject } = getConnectionResponses(actor.socialActionsAllowed)
  if (isConnected)
    return <Done>{t('common:imports.qvWeb.ui.components.generic.notifications.notificationAction.connected', 'Connected')}</Done>
  if (!action) return null

  const send = (chosen: typeof action) => () => respond(() => updateConnection({ variables: { userId: actor._id, action: chosen } }))
  const titles: Partial<Record<typeof action, string>> = {
    requestConnection: t('common:imports.qvWeb.ui.components.generic.notifications.notificationAction.request_connection', 'Connect'),
    cancelRequestConnection: t(
      'common:imports.qvWeb.ui.components.generic.notifications.notificationAction.cancel_request',
      'Cancel request',
    ),
    acceptConnection: t('common:global.verbs.accept', 'Accept'),
  }
  return (
    <>
      <Button size="small" variant={action === 'acceptConnection' ? 'primary' : 'secondary'} onClick={send(action)}>
        {titles[action]}
      </Button>
      {canReject && (
        <IconButton size="small" label={t('common:decline', 'Decline')} onClick={send('rejectConnection')}>
          <CloseIcon size={18} />
        </IconButton>
      )}
    </>
  )
}

function CardAccessResponse({ notification, respond }: ResponseProps) {
  const { t } = useTranslation()
  const [updateRole] = useUpdateUserRoleForUrlMutation()
  const [isApproved, setIsApproved] = useState(false)
  if (isApproved)
    return <Done>{t('common:imports.qvWeb.ui.components.generic.notifications.notificationAction.approved', 'Approved')}</Done>

  const link = parseNotificationLink(notification.messageDetails?.cta?.link)
  const { _id, cardUrl, role } = (link?.data ?? {}) as { _id?: string; cardUrl?: string; role?: string }
  if (!_id || !cardUrl) return null

  async function approve(variables: { url: string; userId: string; role: Role }) {
    await updateRole({ variables })
    setIsApproved(true)
  }
  return (
    <Button
      size="small"
      onClick={() => respond(() => approve({ url: cardUrl, userId: _id, role: role === Role.Admin ? role : Role.View }))}
    >
      {t('common:global.verbs.approve', 'Approve')}
    </Button>
  )
}

function GroupResponse({ notification, respond }: ResponseProps) {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const [addUserToGroup] = useAddUserToGroupMutation()
  const switchGroup = useSwitchGroup()
  const link = parseNotificationLink(notification.messageDetails?.cta?.link)
  if (!link?.type) return null

  const groupPage = `/g/${notification.eventDetails?.target?.id}`
  if (link.keyword === 'groupRequestAccessToPurchase')
    return (
      <ButtonLink size="small" to={groupPage} onClick={() => respond()}>
        {t('common:imports.qvWeb.ui.components.generic.notifications.notificationAction.subscribe_action', 'Subscribe')}
      </ButtonLink>
    )

  const { _id, groupId, role, approved } = link.data as { _id?: string; groupId?: string; role?: string; approved?: boolean }
  if (_id && groupId) {
    const accept = () =>
      respond(async () => {
        await addUserToGroup({ variables: { groupId, userId: _id, admin: role === 'admin' } })
        await switchGroup(groupId)
        navigate(`/g/${groupId}`)
      })
    return (
      <Button size="small" onClick={accept}>
        {t('common:global.verbs.accept', 'Accept')}
      </Button>
    )
  }
  return (
    approved && (
      <ButtonLink size="small" variant="secondary" icon={<CheckmarkIcon size={16} />} to={groupPage} onClick={() => respond()}>
        {t('common:imports.qvWeb.ui.components.generic.notifications.notificationAction.joined', 'Joined')}
      </ButtonLink>
    )
  )
}
