import { useCurrentUser } from 'qv-core/client/currentUser'
import { NotificationLevel } from 'qv-core/graphql/generated/schemaTypes'
import { useGetContentForStreamsQuery } from 'qv-core/graphql/user/generated/queries'
import { useTranslation } from 'react-i18next'
import { useAction } from '../../components/generic/useAction'
import { ClockIcon, MoreIcon } from '../../dsc/icons'
import { DropdownMenu } from '../../dsc/menu/DropdownMenu'
import { type NotificationStream, settingsFor } from './notificationSettings'
import { useNotificationSettings } from './useNotificationSettings'

interface NotificationStreamListProps {
  streams: NotificationStream[]
  /** These notifications are switched off altogether. */
  isDisabled: boolean
}

/** Records with their own notification level. */
export function NotificationStreamList({ streams, isDisabled }: NotificationStreamListProps) {
  const input = streams.flatMap(({ _id, collection }) => (collection ? [{ _id, collection }] : []))
  const { data } = useGetContentForStreamsQuery({ variables: { input } })
  const nameOf = (_id: string) => data?.getContentForStreams?.find(({ stream }) => stream === _id)?.display
  return (
    <ul className="notification-streams">
      {streams.map((stream) => (
        <NotificationStreamItem
          key={`${stream.category} ${stream._id}`}
          stream={stream}
          name={nameOf(stream._id) ?? `Stream for content with _id of ${stream._id}`}
          isDisabled={isDisabled}
        />
      ))}
    </ul>
  )
}

interface NotificationStreamItemProps {
  stream: NotificationStream
  name: string
  isDisabled: boolean
}

function NotificationStreamItem({ stream, name, isDisabled }: NotificationStreamItemProps) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.messaging.message.quick_menu' })
  const { currentUser } = useCurrentUser()
  const save = useNotificationSettings()
  const isSnoozed = stream.level === NotificationLevel.Off

  const [remove] = useAction(() => save(settingsFor.remove(stream)), {
    confirm: 'Are you sure you want to delete this stream?',
    confirmLabel: t('delete', 'Delete'),
  })
  const menu = [
    {
      id: 'snooze',
      title: isSnoozed ? t('unsnooze', 'Unsnooze') : t('snooze', 'Snooze for 24 hours'),
      iconKey: 'Snooze for 24 hours',
      onClick: () => save(isSnoozed ? settingsFor.unsnooze(stream, currentUser?.notificationSettings) : settingsFor.snooze(stream)),
    },
    { id: 'delete', title: t('delete', 'Delete'), iconKey: 'Delete', onClick: remove },
  ]
  return (
    <li>
      <span className={isSnoozed || isDisabled ? 'notification-stream-quiet' : undefined}>
        {name}
        {isSnoozed && <ClockIcon size={16} />}
      </span>
      {isDisabled ? <MoreIcon className="notification-stream-quiet" /> : <DropdownMenu menuList={menu} />}
    </li>
  )
}
