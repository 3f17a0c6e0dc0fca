import type { NotificationSettingInput } from 'qv-core/graphql/generated/schemaTypes'
import { useBulkSetUserNotificationSettingsMutation } from 'qv-core/graphql/notification/generated/mutations'
import { useAction } from '../../components/generic/useAction'

/** Saves notification settings. The result updates the current user in the cache, and so every screen that shows them. */
export function useNotificationSettings() {
  const [setSettings] = useBulkSetUserNotificationSettingsMutation()
  const [save] = useAction((settings: NotificationSettingInput[]) => setSettings({ variables: { settings: { settings } } }))
  return save
}
