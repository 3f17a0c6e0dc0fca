import type { CurrentUser } from 'qv-core/client/currentUser'
import { getRootRedirects } from 'qv-core/config/brandedConfig'
import type { SecondaryNavigationItem } from 'qv-core/config/schema'
import { usageMetrics } from 'qv-core/services/metrics'
import { useHasBeenIdle } from 'qv-core/utilities/timers'
import { useTranslation } from 'react-i18next'
import { HomeIcon, PeopleIcon, SearchIcon } from '../../dsc/icons'
import { useModal } from '../../dsc/overlay/useModal'
import { withPortal } from '../../dsc/overlay/withPortal'
import { useReopenedGroupForm } from '../group/create/useReopenedGroupForm'
import { NotificationsDropdown } from '../notification/NotificationsDropdown'
import { useNotificationsDropdown } from '../notification/useNotificationsDropdown'
import { TamberlyNavButtons } from '../questEdition/TamberlyNavButtons'
import { useSearchActions } from '../search/SearchProvider'
import { MessagesNavButton } from './MessagesNavButton'
import { MobileHamburgerButton } from './MobileHamburgerButton'
import { useNavigationState } from './NavigationState'
import { isNavItemEnabled, NAV_DESKTOP_EDITION_ONLY } from './navItems'
import PrimaryActionButton from './PrimaryActionButton'
import { ProfileNavButtons } from './ProfileNavButtons'
import { SecondaryNavButton, withoutContextMenu } from './SecondaryNavButton'
import { MENU_ID } from './SkipLinks'
import './SecondaryNavigation.css'
import { DiscoverModal } from '../discovery/screens'
import { GroupNavigation } from '../group/screens'

/** The layouts in which the deployment shows an item. */
const layoutsOf = (item: SecondaryNavigationItem) => ({
  showMobile: isNavItemEnabled(item, 'mobile'),
  showDesktop: isNavItemEnabled(item, 'desktop'),
})

const count = (event: string) => usageMetrics.publishCount(`secondary-navigation-${event}`, 1)

interface MemberNavigationProps {
  currentUser: CurrentUser
  showActionButton: boolean
}

export default withPortal(function MemberNavigation(props: MemberNavigationProps) {
  const { currentUser, showActionButton } = props
  const { t } = useTranslation()
  const { newModal, closeAllModals } = useModal()
  const { showSearch } = useSearchActions()
  const { isSlideMenuOpen, toggleSlideMenu, closeSlideMenu, isGroupSwitchOpen, toggleGroupSwitch, setGroupSwitchOpenState } =
    useNavigationState()
  const hasBeenIdle = useHasBeenIdle()
  const notifications = useNotificationsDropdown()
  useReopenedGroupForm()

  function closeOthers() {
    setGroupSwitchOpenState(false)
    closeAllModals()
  }
  function closeAll() {
    closeSlideMenu()
    closeOthers()
  }

  return (
    <>
      {(hasBeenIdle || isGroupSwitchOpen) && <GroupNavigation />}
      <nav
        id={MENU_ID}
        className={`secondary-navigation-bar ${NAV_DESKTOP_EDITION_ONLY ? 'empty' : ''}`}
        aria-label={t('common:menu', 'Menu')}
      >
        {showActionButton && <PrimaryActionButton className="desktop-only" />}
        {isNavItemEnabled('navigator', 'mobile') && (
          <MobileHamburgerButton
            unreadNotifications={isNavItemEnabled('discover', 'mobile') ? notifications.unreadCount : undefined}
            onContextMenu={withoutContextMenu}
            onClick={() => {
              if (!isSlideMenuOpen) count('open-side-menu')
              closeOthers()
              toggleSlideMenu()
            }}
          />
        )}
        <TamberlyNavButtons />
        <SecondaryNavButton
          {...layoutsOf('groups')}
          groupSwitch
          label={t('common:groups', 'Groups')}
          icon={<PeopleIcon size={22} />}
          onContextMenu={withoutContextMenu}
          onClick={() => {
            count('open-groups-menu')
            closeSlideMenu()
            toggleGroupSwitch()
          }}
        />
        <SecondaryNavButton
          {...layoutsOf('home')}
          to={getRootRedirects().root_redirect_loggedin}
          label={t('common:home', 'Home')}
          icon={<HomeIcon size={22} />}
          onContextMenu={withoutContextMenu}
          onClick={() => {
            count('navigate-to-home')
            closeAll()
          }}
        />
        {isNavItemEnabled('messages') && (
          <MessagesNavButton
            {...layoutsOf('messages')}
            currentUser={currentUser}
            onClick={() => {
              count('navigate-to-messages')
              setGroupSwitchOpenState(false)
            }}
          />
        )}
        <SecondaryNavButton
          {...layoutsOf('discover')}
          label={t('common:discover', 'Discover')}
          icon={<SearchIcon size={22} />}
          onContextMenu={withoutContextMenu}
          onClick={() => {
            count('open-discover-modal')
            closeAll()
            newModal(<DiscoverModal />)
          }}
        />
        <SecondaryNavButton
          {...layoutsOf('search')}
          label={t('common:search', 'Search')}
          icon={<SearchIcon size={22} />}
          onContextMenu={withoutContextMenu}
          onClick={() => {
            count('open-search')
            closeAll()
            showSearch()
          }}
        />
        <NotificationsDropdown {...layoutsOf('notifications')} notifications={notifications} onClickMobile={closeAll} />
        <ProfileNavButtons currentUser={currentUser} />
      </nav>
    </>
  )
})
