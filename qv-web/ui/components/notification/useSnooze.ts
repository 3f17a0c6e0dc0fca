import { type Collection, NotificationChannelType, NotificationLevel } from 'qv-core/graphql/generated/schemaTypes'
import { useBulkSetUserNotificationSettingsMutation } from 'qv-core/graphql/notification/generated/mutations'
import { getTargetTypeForAction } from 'qv-core/utilities/notificationLevel'
import type { Notification } from './useNotifications'

const DAY = 86_400_000

/** Silences what happens to a target in this way for a day, or lets it be heard again. */
export function useSnooze({ eventDetails }: Notification, isSnoozed: boolean) {
  const [setLevels] = useBulkSetUserNotificationSettingsMutation()
  return async function toggleSnooze() {
    const { action, target } = eventDetails ?? {}
    if (!action) return
    const setting = {
      category: action,
      _id: target?.id,
      collection: (target?.collection ?? getTargetTypeForAction(action)) as Collection,
      isTarget: true,
      set: !isSnoozed,
      level: isSnoozed ? NotificationLevel.On : NotificationLevel.Off,
      expiry: isSnoozed ? null : new Date(Date.now() + DAY).toISOString(),
    }
    const channels = [NotificationChannelType.Pubsub, NotificationChannelType.Push]
    await setLevels({ variables: { settings: { settings: channels.map((channel) => ({ ...setting, channel })) } } })
  }
}
