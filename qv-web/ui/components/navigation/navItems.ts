import { getBrandedConfig } from 'qv-core/config/brandedConfig'
import type { SecondaryNavigationItem } from 'qv-core/config/schema'

type Layout = 'mobile' | 'desktop'

/** The items of the icon bar in each layout. Their order is defined by the bar, not here. */
export const SECONDARY_NAV_ITEMS: Record<Layout, readonly SecondaryNavigationItem[]> = getBrandedConfig().secondaryNavigation?.items ?? {
  mobile: ['navigator', 'groups', 'home', 'messages', 'notifications'],
  desktop: ['groups', 'home', 'messages', 'search', 'notifications', 'profile'],
}

export const isNavItemEnabled = (item: SecondaryNavigationItem, layout?: Layout) =>
  (layout ? [layout] : (['mobile', 'desktop'] as const)).some((each) => SECONDARY_NAV_ITEMS[each].includes(item))

/** Whether the desktop layout has only items of the quest edition. */
export const NAV_DESKTOP_EDITION_ONLY = SECONDARY_NAV_ITEMS.desktop.every((item) => item === 'treasures' || item === 'simpleProfile')
