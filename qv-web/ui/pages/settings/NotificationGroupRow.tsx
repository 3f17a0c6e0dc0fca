import type { CurrentUser } from 'qv-core/client/currentUser'
import { NotificationChannelType, type NotificationType } from 'qv-core/graphql/generated/schemaTypes'
import { IconButton } from '../../dsc/button/IconButton'
import { ChevronRightIcon } from '../../dsc/icons'
import { Checkbox } from '../../dsc/input/Checkbox'
import { NotificationStreamList } from './NotificationStreamList'
import { settingsFor, summarizeNotificationChannels } from './notificationSettings'
import { useNotificationSettings } from './useNotificationSettings'

const { Push, Pubsub } = NotificationChannelType

interface NotificationGroupRowProps {
  id: string
  label: string
  categories: NotificationType[]
  settings: CurrentUser['notificationSettings']
  isExpanded: boolean
  onExpand(isExpanded: boolean): void
}

/** The notification channels for one type of target, and the records with their own settings. */
export function NotificationGroupRow({ id, label, categories, settings, isExpanded, onExpand }: NotificationGroupRowProps) {
  const save = useNotificationSettings()
  const { push, pubsub, streams } = summarizeNotificationChannels(settings, categories)
  const boxes = [
    { name: 'push', title: 'Push', isOn: push, settings: (isOn: boolean) => settingsFor.channel(Push, categories, isOn) },
    { name: 'pubsub', title: 'In the app', isOn: pubsub, settings: (isOn: boolean) => settingsFor.channel(Pubsub, categories, isOn) },
    { name: 'all', title: 'All', isOn: push && pubsub, settings: (isOn: boolean) => settingsFor.allChannels(categories, isOn) },
  ]
  return (
    <li className="notification-group">
      <div className="notification-group-row">
        {streams.length > 0 && (
          <IconButton
            size="small"
            label={isExpanded ? `Hide the settings for "${label}"` : `Show the settings for "${label}"`}
            aria-expanded={isExpanded}
            onClick={() => onExpand(!isExpanded)}
          >
            <ChevronRightIcon size={18} />
          </IconButton>
        )}
        <strong>{label}</strong>
        {boxes.map((box) => (
          <Checkbox
            key={box.name}
            id={`${id}-${box.name}`}
            aria-label={`${label}: ${box.title}`}
            value={box.isOn}
            onChange={(isOn) => save(box.settings(isOn))}
          />
        ))}
      </div>
      {isExpanded && streams.length > 0 && <NotificationStreamList streams={streams} isDisabled={!push && !pubsub} />}
    </li>
  )
}
