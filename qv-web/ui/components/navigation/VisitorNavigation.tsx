import { getRootRedirects } from 'qv-core/config/brandedConfig'
import { useTranslation } from 'react-i18next'
import { HomeIcon } from '../../dsc/icons'
import { SecondaryNavButton } from './SecondaryNavButton'
import './SecondaryNavigation.css'

export default function VisitorNavigation() {
  const { t } = useTranslation()
  return (
    <nav className="secondary-navigation-bar desktop-only" aria-label={t('common:menu', 'Menu')}>
      <SecondaryNavButton
        to={getRootRedirects().root_redirect}
        showDesktop
        label={t('common:home', 'Home')}
        icon={<HomeIcon size={22} />}
      />
    </nav>
  )
}
