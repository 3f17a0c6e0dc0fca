import { useCurrentUser } from 'qv-core/client/currentUser'
import type { Collection } from 'qv-core/graphql/generated/schemaTypes'
import { useBulkSetUserNotificationSettingsMutation } from 'qv-core/graphql/notification/generated/mutations'
import { getTargetTypeForAction } from 'qv-core/utilities/notificationLevel'
import { getMuteSettings, getUnmuteSettings, snoozeExpiry } from './muteSettings'
import type { Notification } from './useNotifications'

/** Mutes this type of notification for its target for a day, or unmutes it. */
export function useSnooze({ eventDetails }: Notification, isSnoozed: boolean) {
  const { currentUser } = useCurrentUser()
  const [setLevels] = useBulkSetUserNotificationSettingsMutation()
  return async function toggleSnooze() {
    const { action, target } = eventDetails ?? {}
    if (!action) return
    const collection = (target?.collection ?? getTargetTypeForAction(action)) as Collection
    const record = { category: action, _id: target?.id, collection }
    const settings = isSnoozed ? getUnmuteSettings(record, currentUser?.notificationSettings) : getMuteSettings(record, snoozeExpiry(1))
    await setLevels({ variables: { settings: { settings } } })
  }
}
