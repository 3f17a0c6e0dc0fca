import { useCurrentUser } from 'qv-core/client/currentUser'
import { getSessionToken } from 'qv-core/client/sessionToken'
import { useEffect } from 'react'
import { ErrorBoundary } from '../generic/ErrorBoundary'
import './NavigationContainer.css'
import { useNavigationState } from './NavigationState'
import { PrimaryNavigationBar } from './PrimaryNavigationBar'
import { SecondaryNavigation } from './SecondaryNavigation'
import { SkipLinks } from './SkipLinks'
import { VisitorLinks } from './VisitorLinks'

/** How a route changes the frame around its page. All flags are off by default. */
export interface FrameFlags {
  hideSecondaryNavigation?: boolean
  hidePrimaryNavOnMobile?: boolean
  hidePrimaryNav?: boolean
  /** The search button of the mobile layout. */
  showDiscover?: boolean
  /** The button that starts a post, a message or a group. */
  showActionButton?: boolean
  /** Links for visitors who aren't logged in. */
  showSignup?: boolean
  showLogin?: boolean
  enableBackButton?: boolean
}

/** The navigation around every page. */
export function NavigationContainer(flags: FrameFlags) {
  const { hideSecondaryNavigation = false, hidePrimaryNav, hidePrimaryNavOnMobile, showActionButton } = flags
  const { currentUser } = useCurrentUser()
  const isVisitor = !currentUser && getSessionToken() === null
  const { isMobileNavHidden, hideMobileNav, showMobileNav } = useNavigationState()
  const hasMenu = !hideSecondaryNavigation && !isMobileNavHidden

  useEffect(() => {
    if (hideSecondaryNavigation) hideMobileNav()
    else showMobileNav()
  }, [hideSecondaryNavigation, hideMobileNav, showMobileNav])

  return (
    <>
      {!isVisitor && <SkipLinks hasMenu={hasMenu} />}
      <div className="notch-bar" />
      {!hidePrimaryNav && <PrimaryNavigationBar {...flags} />}
      {hidePrimaryNavOnMobile && flags.showLogin && isVisitor && <VisitorLinks {...flags} className="visitor-bar mobile-only" />}
      <ErrorBoundary>{hasMenu && <SecondaryNavigation showActionButton={showActionButton} />}</ErrorBoundary>
    </>
  )
}
