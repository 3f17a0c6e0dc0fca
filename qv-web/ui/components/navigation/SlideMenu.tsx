import { useCurrentUser } from 'qv-core/client/currentUser'
import { getBrandedConfig } from 'qv-core/config/brandedConfig'
import { useEffect } from 'react'
import { useTranslation } from 'react-i18next'
import { useNavigate } from 'react-router'
import { IconButton } from '../../dsc/button/IconButton'
import { CloseIcon } from '../../dsc/icons'
import { useOverlay } from '../../dsc/overlay/useOverlay'
import { ErrorBoundary } from '../generic/ErrorBoundary'
import { useNavigationState } from './NavigationState'
import './SlideMenu.css'
import { SlideMenuFooter } from './SlideMenuFooter'
import { SlideMenuMainLinks } from './SlideMenuMainLinks'
import { SlideMenuNavigator } from './SlideMenuNavigator'

/** The side menu; it stays in the page once it has been opened. */
export default function SlideMenu() {
  const { t } = useTranslation()
  const { currentUser } = useCurrentUser()
  const { isSlideMenuOpen = false, closeSlideMenu } = useNavigationState()
  const navigate = useNavigate()
  const panel = useOverlay(isSlideMenuOpen, closeSlideMenu)

  useEffect(() => {
    if (currentUser || !isSlideMenuOpen) return
    navigate('/join')
    closeSlideMenu()
  }, [currentUser, isSlideMenuOpen, navigate, closeSlideMenu])

  return (
    <div className={`slide-menu ${isSlideMenuOpen ? 'open' : ''}`} inert={!isSlideMenuOpen}>
      <div ref={panel} role="dialog" aria-modal="true" aria-label={t('common:menu', 'Menu')} tabIndex={-1} className="slide-menu-panel">
        <ErrorBoundary>
          <div className="slide-menu-main">
            <img
              className="slide-menu-logo"
              src={getBrandedConfig().defaultLogoBlack ?? '/images/logo.quorvane.blue.svg'}
              alt={getBrandedConfig().siteName ?? 'Quorvane'}
            />
            <SlideMenuMainLinks />
            <SlideMenuFooter />
          </div>
          <SlideMenuNavigator />
        </ErrorBoundary>
        <IconButton className="slide-menu-close" label={t('common:close', 'Close')} onClick={closeSlideMenu}>
          <CloseIcon />
        </IconButton>
      </div>
      <button type="button" tabIndex={-1} className="slide-menu-dimmer" aria-label="Close Side Menu" onClick={closeSlideMenu} />
    </div>
  )
}
