import { useCurrentUser } from 'qv-core/client/currentUser'
import { getSessionToken } from 'qv-core/client/sessionToken'
import { getRootRedirects } from 'qv-core/config/brandedConfig'
import { useTranslation } from 'react-i18next'
import { HomeIcon } from '../../dsc/icons'
import { lazyScreen } from '../generic/lazyScreen'
import { SecondaryNavButton } from './SecondaryNavButton'
import './SecondaryNavigation.css'

const loadMemberNavigation = () => import('./MemberNavigation')
const MemberNavigation = lazyScreen(loadMemberNavigation)
// Whoever is logged in sees it as soon as their name is known.
if (getSessionToken() !== null) loadMemberNavigation()

/** The icons of the frame: in the band at the top, or along the bottom of a narrow window. */
export function SecondaryNavigation({ showActionButton = false }: { showActionButton?: boolean }) {
  const { t } = useTranslation()
  const { currentUser } = useCurrentUser()
  if (currentUser) return <MemberNavigation currentUser={currentUser} showActionButton={showActionButton} />
  // Their name is on its way.
  if (getSessionToken() !== null) return null
  return (
    <nav className="secondary-navigation-bar desktop-only">
      <SecondaryNavButton
        to={getRootRedirects().root_redirect}
        showDesktop
        label={t('common:home', 'Home')}
        icon={<HomeIcon size={22} />}
      />
    </nav>
  )
}
