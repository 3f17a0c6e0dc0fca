import { createContext, type Dispatch, type ReactNode, type SetStateAction, useContext, useMemo, useState } from 'react'
import type { MenuItem } from '../../dsc/menu/menuItem'

export interface NavigationState {
  isProfileMenuOpen: boolean
  isSlideMenuOpen: boolean
  isGroupSwitchOpen: boolean
  isQuickMenuOpen: boolean
  /** Whether the navigation icons are hidden, in all layouts. */
  isMobileNavHidden: boolean
  quickMenuItems: MenuItem[]
  /** The group page that the group switcher opens: /g/<group>/<route>. */
  groupSwitchRoute: string | null
  groupSwitchType: 'groupAnalytics' | 'groupFilter' | null
  isChannelOpen?: boolean
}

const INITIAL_STATE: NavigationState = {
  isProfileMenuOpen: false,
  isSlideMenuOpen: false,
  isGroupSwitchOpen: false,
  isQuickMenuOpen: false,
  isMobileNavHidden: false,
  quickMenuItems: [],
  groupSwitchRoute: null,
  groupSwitchType: null,
}

type Pair = [Partial<NavigationState>, Dispatch<SetStateAction<NavigationState>>]

export const NavigationStateContext = createContext<Pair>([{}, () => undefined])

/** Which navigation menus and drawers are open. */
export function NavigationStateProvider({ children }: { children: ReactNode }) {
  const pair = useState(INITIAL_STATE)
  return <NavigationStateContext value={pair}>{children}</NavigationStateContext>
}

type Change = (state: NavigationState) => Partial<NavigationState>

function createActions(setState: Pair[1]) {
  const update = (change: Change) => setState((state) => ({ ...state, ...change(state) }))
  const toggleSlideMenu = (open?: boolean) => update((state) => ({ isSlideMenuOpen: open ?? !state.isSlideMenuOpen }))
  return {
    toggleSlideMenu,
    openSlideMenu: () => toggleSlideMenu(true),
    closeSlideMenu: () => toggleSlideMenu(false),
    setProfileMenuOpenState: (isProfileMenuOpen: boolean) => update(() => ({ isProfileMenuOpen })),
    toggleProfileMenu: () => update((state) => ({ isProfileMenuOpen: !state.isProfileMenuOpen })),
    setGroupSwitchOpenState: (
      isGroupSwitchOpen: boolean,
      groupSwitchRoute: NavigationState['groupSwitchRoute'] = null,
      groupSwitchType: NavigationState['groupSwitchType'] = null,
    ) => update(() => ({ isGroupSwitchOpen, groupSwitchRoute, groupSwitchType })),
    toggleGroupSwitch: () =>
      update((state) => ({ isGroupSwitchOpen: !state.isGroupSwitchOpen, groupSwitchRoute: null, groupSwitchType: null })),
    hideMobileNav: () => update(() => ({ isMobileNavHidden: true })),
    showMobileNav: () => update(() => ({ isMobileNavHidden: false })),
    openQuickMenu: (quickMenuItems: MenuItem[]) => update(() => ({ quickMenuItems, isQuickMenuOpen: true })),
    closeQuickMenu: () => update(() => ({ quickMenuItems: [], isQuickMenuOpen: false })),
    setChannelOpenState: (isChannelOpen: boolean) => update(() => ({ isChannelOpen })),
  }
}

export function useNavigationState() {
  const [state, setState] = useContext(NavigationStateContext)
  const actions = useMemo(() => createActions(setState), [setState])
  return { ...state, ...actions, isGroupAnalyticsSelected: state.groupSwitchRoute }
}
