import { useLocation } from 'react-router'
import { useNavigationState } from './NavigationState'

interface ActiveClassSettings {
  url?: string
  /** For the button that opens the group switcher, and for the one that opens the side menu. */
  groupSwitch?: boolean
  sideMenu?: boolean
  activeClassName?: string
}

/** The class of a navigation button: an open drawer marks its own button and no other. */
export function useActiveClass({ url = '', groupSwitch, sideMenu, activeClassName = 'active' }: ActiveClassSettings = {}) {
  const { pathname } = useLocation()
  const { isGroupSwitchOpen, isSlideMenuOpen } = useNavigationState()
  const isActive = groupSwitch
    ? isGroupSwitchOpen
    : sideMenu
      ? isSlideMenuOpen
      : !isGroupSwitchOpen && !isSlideMenuOpen && isWithin(pathname, url)
  return isActive ? activeClassName : ''
}

/** A thread lies within the messages. */
const isWithin = (pathname: string, url: string) => pathname === url || (url.length > 1 && pathname.startsWith(`${url}/`))
