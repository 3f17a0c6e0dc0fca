import { useCurrentUser } from 'qv-core/client/currentUser'
import { getSessionToken } from 'qv-core/client/sessionToken'
import { useEffect, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { useNavigate } from 'react-router'
import { IconButton } from '../../../dsc/button/IconButton'
import { CloseIcon } from '../../../dsc/icons'
import { useOverlay } from '../../../dsc/overlay/useOverlay'
import { ErrorBoundary } from '../../generic/ErrorBoundary'
import { lazyScreen } from '../../generic/lazyScreen'
import { useNavigationState } from '../NavigationState'
import './SlideMenu.css'

const SlideMenuContent = lazyScreen(() => import('./SlideMenuContent'))

/** The side menu. Its content is rendered when it is first opened. */
export function SlideMenu() {
  const { t } = useTranslation()
  const { currentUser } = useCurrentUser()
  const { isSlideMenuOpen = false, closeSlideMenu } = useNavigationState()
  const navigate = useNavigate()
  const panel = useOverlay(isSlideMenuOpen, closeSlideMenu)
  const [wasOpened, setWasOpened] = useState(false)
  if (isSlideMenuOpen && !wasOpened) setWasOpened(true)

  useEffect(() => {
    // If there is a session, the user is still loading.
    if (currentUser || getSessionToken() !== null || !isSlideMenuOpen) return
    navigate('/join')
    closeSlideMenu()
  }, [currentUser, isSlideMenuOpen, navigate, closeSlideMenu])

  return (
    <div className={`slide-menu ${isSlideMenuOpen ? 'open' : ''}`} inert={!isSlideMenuOpen}>
      <div
        ref={panel}
        role="dialog"
        aria-modal="true"
        aria-label={t('common:mainMenu', 'Main menu')}
        tabIndex={-1}
        className="slide-menu-panel"
      >
        <ErrorBoundary>{wasOpened && <SlideMenuContent />}</ErrorBoundary>
        <IconButton className="slide-menu-close" label={t('common:close', 'Close')} onClick={closeSlideMenu}>
          <CloseIcon />
        </IconButton>
      </div>
      <button
        type="button"
        tabIndex={-1}
        aria-hidden="true"
        className="slide-menu-dimmer"
        aria-label="Close Side Menu"
        onClick={closeSlideMenu}
      />
    </div>
  )
}
