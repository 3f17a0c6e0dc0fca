import type { ComponentType } from 'react'
import { matchPath } from 'react-router'
import type { FrameFlags } from '../../ui/components/navigation/NavigationContainer'
import type { PageProps } from '../../ui/pages/pageProps'

/** The navigation around a page. */
export interface Frame extends Omit<FrameFlags, 'hideSecondaryNavigation'> {
  hideSecondaryNavigation?: boolean | 'for visitors'
}

export interface PageRoute {
  /** Matches all paths below it too, unless it is exact. An empty path matches every URL. */
  path: string
  exact?: boolean
  page: ComponentType<PageProps> & { preload?(): Promise<void> }
  /** Requires a login. */
  isPrivate?: boolean
  /** The path of the login page, if it isn't the site's usual one. */
  login?: string
  frame?: Frame
}

export interface RouteTable {
  /** The frame of all pages that don't define their own. */
  frame: Frame
  pages: readonly PageRoute[]
  /** Pages whose code is loaded ahead of use, once the current page has finished loading. */
  preloaded: readonly PageRoute['page'][]
}

/** No frame, only the page. */
export const BARE: Frame = { hidePrimaryNavOnMobile: true, hidePrimaryNav: true, hideSecondaryNavigation: true }

/** The first entry that matches the URL. */
export const findPage = (pages: readonly PageRoute[], url: string) =>
  pages.find(({ path, exact = false }) => matchPath({ path, end: exact }, url))!
