import type { NotificationSettingInput } from 'qv-core/graphql/generated/schemaTypes'
import { useBulkSetUserNotificationSettingsMutation } from 'qv-core/graphql/notification/generated/mutations'
import { useFailureToast } from '../../components/generic/useFailureToast'

/** Stores changed settings. The answer updates the current user, and with him everything that shows them. */
export function useNotificationSettings() {
  const [setSettings, { loading }] = useBulkSetUserNotificationSettingsMutation()
  const sayFailure = useFailureToast()
  const save = (settings: NotificationSettingInput[]) => setSettings({ variables: { settings: { settings } } }).catch(sayFailure)
  return { save, isSaving: loading }
}
