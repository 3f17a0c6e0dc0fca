import type { CurrentUser } from 'qv-core/client/currentUser'
import { usageMetrics } from 'qv-core/services/metrics'
import { useRef } from 'react'
import { useTranslation } from 'react-i18next'
import { Link } from 'react-router'
import { LoaderBar } from '../../dsc/feedback/LoaderBar'
import { Avatar } from '../../dsc/image/Avatar'
import { MobileQuickSelectMenu } from '../../dsc/menu/MobileQuickSelectMenu'
import type { MenuItem } from '../../dsc/menu/menuItem'
import { useOutsideClick } from '../../dsc/menu/useOutsideClick'
import { ModalType } from '../../dsc/overlay/modalTypes'
import { useModal } from '../../dsc/overlay/useModal'
import { useNavigationState } from './NavigationState'
import { isNavItemEnabled } from './navItems'
import { withoutContextMenu } from './SecondaryNavButton'
import './ProfileNavButtons.css'
import { LOGOUT_DELAY, useLogoutAction } from './useLogout'

const count = (event: string) => usageMetrics.publishCount(`secondary-navigation-${event}`, 1)

const PROFILE = '/u/'
// With a capital letter, because `useProfileInformationGuard` rejects links to the lower-case path.
const PROFILE_FORM = '/u/profile/Info'

/** The user's picture, which opens their menu. */
export const ProfileNavButtons = ({ currentUser }: { currentUser: CurrentUser }) => (
  <>
    {isNavItemEnabled('profile', 'mobile') && <MobileProfileButton currentUser={currentUser} />}
    {isNavItemEnabled('profile', 'desktop') && <DesktopProfileButton currentUser={currentUser} />}
  </>
)

function MobileProfileButton({ currentUser }: { currentUser: CurrentUser }) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.navigation.secondaryNavigation' })
  const { newModal } = useModal({ desktop: ModalType.None, mobile: ModalType.Center })
  const { closeSlideMenu, setGroupSwitchOpenState } = useNavigationState()

  const menuList: MenuItem[] = [
    { id: 1, title: t('view_profile', 'View profile'), to: PROFILE, onClick: () => count('navigate-to-view-profile') },
    { id: 2, title: t('edit_profile', 'Edit profile'), to: PROFILE_FORM, onClick: () => count('navigate-to-edit-profile') },
    {
      id: 3,
      title: t('switch_groups', 'Switch groups'),
      onClick() {
        count('open-groups-menu')
        setGroupSwitchOpenState(true)
      },
    },
  ]
  function open() {
    count('open-profile-menu')
    closeSlideMenu()
    setGroupSwitchOpenState(false)
    newModal(<MobileQuickSelectMenu menuList={menuList} />, { className: 'no-min-height' })
  }
  return (
    <button
      type="button"
      className="secondary-nav-button mobile-only"
      aria-label={t('profile', 'Profile')}
      onContextMenu={withoutContextMenu}
      onClick={open}
    >
      <Avatar name={currentUser.profile?.full_name} picture={currentUser.profile?.picture} size={32} />
    </button>
  )
}

function DesktopProfileButton({ currentUser }: { currentUser: CurrentUser }) {
  const { t } = useTranslation('common', { keyPrefix: 'imports.qvWeb.ui.components.navigation.secondaryNavigation' })
  const { isProfileMenuOpen, toggleProfileMenu, setProfileMenuOpenState } = useNavigationState()
  const container = useRef<HTMLDivElement>(null)
  useOutsideClick([container], () => isProfileMenuOpen && setProfileMenuOpenState(false))
  const [logOut, { isRunning: isLeaving }] = useLogoutAction(LOGOUT_DELAY)

  function choose(event: string) {
    count(event)
    toggleProfileMenu()
  }
  return (
    <div ref={container} className="profile-nav desktop-only">
      <LoaderBar isLoading={isLeaving} />
      <button
        id="profile-image-button"
        type="button"
        className="secondary-nav-button"
        aria-label={t('profile', 'Profile')}
        aria-expanded={isProfileMenuOpen}
        onClick={() => choose('open-profile-menu')}
      >
        <Avatar name={currentUser.profile?.full_name} picture={currentUser.profile?.picture} size={32} />
      </button>
      {isProfileMenuOpen && (
        <div id="profile-menu">
          <p>{currentUser.profile?.full_name}</p>
          <Link to={PROFILE} onClick={() => choose('navigate-to-view-profile')}>
            {t('view_profile', 'View profile')}
          </Link>
          <Link to={PROFILE_FORM} onClick={() => choose('navigate-to-edit-profile')}>
            {t('edit_profile', 'Edit profile')}
          </Link>
          <button
            type="button"
            disabled={isLeaving}
            onClick={() => {
              choose('logout')
              logOut()
            }}
          >
            {t('logout', 'Log out')}
          </button>
        </div>
      )}
    </div>
  )
}
