import { useLocation } from 'react-router'
import { useNavigationState } from './NavigationState'

interface ActiveClassSettings {
  url?: string
  /** For the buttons that open the group switcher and the side menu. */
  groupSwitch?: boolean
  sideMenu?: boolean
  activeClassName?: string
}

/** The class of a navigation button. While a drawer is open, only its own button is active. */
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

/** Whether the page is at the URL or below it, such as a conversation below `/messages`. */
const isWithin = (pathname: string, url: string) => pathname === url || (url.length > 1 && pathname.startsWith(`${url}/`))
