import { useTranslation } from 'react-i18next'
import { BellIcon } from '../../dsc/icons'
import { SecondaryNavButton } from './SecondaryNavButton'

interface NotificationsBellLinkProps {
  showMobile?: boolean
  showDesktop?: boolean
  count?: number
  onClick?(): void
}

export function NotificationsBellLink(props: NotificationsBellLinkProps) {
  const { t } = useTranslation()
  return (
    <SecondaryNavButton {...props} to="/notifications" label={t('common:notifications', 'Notifications')} icon={<BellIcon size={22} />} />
  )
}
