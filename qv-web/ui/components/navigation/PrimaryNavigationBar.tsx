import { useCurrentUser } from 'qv-core/client/currentUser'
import { getSessionToken } from 'qv-core/client/sessionToken'
import { getBrandedConfig, getBrandLogos } from 'qv-core/config/brandedConfig'
import { usageMetrics } from 'qv-core/services/metrics'
import { useEffect } from 'react'
import { useTranslation } from 'react-i18next'
import { Link, useLocation, useNavigate } from 'react-router'
import { IconButton } from '../../dsc/button/IconButton'
import { MenuIcon, SearchIcon } from '../../dsc/icons'
import { ErrorBoundary } from '../generic/ErrorBoundary'
import { preloadedScreen } from '../generic/lazyScreen'
import { useSitePictures } from '../generic/useSitePictures'
import { useSearchActions } from '../search/SearchProvider'
import { BackButton } from './BackButton'
import type { FrameFlags } from './NavigationContainer'
import { useNavigationState } from './NavigationState'
import './PrimaryNavigationBar.css'
import { VisitorLinks } from './VisitorLinks'

const PrimaryActionButton = preloadedScreen(() => import('./PrimaryActionButton'))

/** The coloured bar at the top. */
export function PrimaryNavigationBar(flags: FrameFlags) {
  const { t } = useTranslation()
  const { currentUser } = useCurrentUser()
  const { showSearch } = useSearchActions()
  const { siteName } = getBrandedConfig()
  const [logo, whiteLogo] = getBrandLogos()
  const { logoLight, favicon, webclip } = useSitePictures() ?? {}
  useProfileInformationGuard()

  const isVisitor = !currentUser && getSessionToken() === null
  return (
    <header className={`primary-navigation-bar ${flags.hidePrimaryNavOnMobile ? 'desktop-only' : ''}`}>
      {favicon && <link rel="icon" href={favicon} />}
      {webclip && <link rel="apple-touch-icon" href={webclip} />}
      {!isVisitor && <MenuTrigger />}
      {flags.enableBackButton && <BackButton />}
      <Link to="/" className="primary-navigation-logo">
        <img src={logoLight || (whiteLogo ?? logo)} alt={siteName ?? 'Quorvane'} height={30} />
      </Link>
      <div className="primary-navigation-actions">
        {flags.showDiscover && (
          <IconButton label={t('common:search', 'Search')} className="mobile-only" onClick={showSearch}>
            <SearchIcon size={22} />
          </IconButton>
        )}
        <ErrorBoundary fallback={null}>
          {flags.showActionButton && currentUser && <PrimaryActionButton className="mobile-only" />}
        </ErrorBoundary>
        {isVisitor && <VisitorLinks {...flags} />}
      </div>
    </header>
  )
}

function MenuTrigger() {
  const { t } = useTranslation()
  const { isSlideMenuOpen, toggleSlideMenu } = useNavigationState()

  function press() {
    if (!isSlideMenuOpen) usageMetrics.publishCount('primary-navigation-open-side-menu', 1)
    toggleSlideMenu()
  }
  return (
    <IconButton label={t('common:mainMenu', 'Main menu')} aria-expanded={isSlideMenuOpen} onClick={press}>
      <MenuIcon size={22} />
    </IconButton>
  )
}

/** Goes back if the profile form's URL was opened in another way than from the side menu. */
function useProfileInformationGuard() {
  const location = useLocation()
  const navigate = useNavigate()
  useEffect(() => {
    if (location.pathname.includes('/u/profile/info') && !location.state?.fromSlideMenu) navigate(-1)
  }, [location, navigate])
}
