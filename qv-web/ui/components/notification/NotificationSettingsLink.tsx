import { useTranslation } from 'react-i18next'
import { ButtonLink } from '../../dsc/button/Button'
import { PreferencesIcon } from '../../dsc/icons'

export function NotificationSettingsLink() {
  const { t } = useTranslation()
  const label = t('common:imports.qvWeb.ui.components.generic.notifications.notifications.settings', 'Notification settings')
  return (
    <ButtonLink variant="quiet" className="icon-button" to="/settings/notifications" aria-label={label} title={label}>
      <PreferencesIcon size={20} />
    </ButtonLink>
  )
}
