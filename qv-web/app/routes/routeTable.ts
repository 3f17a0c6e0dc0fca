import type { ComponentType } from 'react'
import { matchPath } from 'react-router'
import type { FrameFlags } from '../../ui/components/navigation/NavigationContainer'
import type { PageProps } from '../../ui/pages/pageProps'

export interface Frame extends Omit<FrameFlags, 'hideSecondaryNavigation'> {
  hideSecondaryNavigation?: boolean | 'for visitors'
}

export interface PageRoute {
  /** Matches everything below it too, unless it is exact. An empty path matches every address. */
  path: string
  exact?: boolean
  page: ComponentType<PageProps> & { preload?(): Promise<void> }
  /** For somebody who is logged in. */
  isPrivate?: boolean
  /** The login from which a visitor comes back to it, where the site's own wouldn't do. */
  login?: string
  frame?: Frame
}

export interface RouteTable {
  /** The frame of every page that names none of its own. */
  frame: Frame
  pages: readonly PageRoute[]
  /** Their code comes when the page has all that it shows, before anybody goes there. */
  preloaded: readonly PageRoute['page'][]
}

/** The page alone. */
export const BARE: Frame = { hidePrimaryNavOnMobile: true, hidePrimaryNav: true, hideSecondaryNavigation: true }

/** The first entry that matches the address. */
export const findPage = (pages: readonly PageRoute[], url: string) =>
  pages.find(({ path, exact = false }) => matchPath({ path, end: exact }, url))!
