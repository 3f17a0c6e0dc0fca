import type { ApolloClient, ErrorLike } from '@apollo/client'
import type { CurrentUser } from 'qv-core/client/currentUser'
import type { ComponentType } from 'react'
import { matchPath } from 'react-router'
import type { FrameFlags } from '../../ui/components/navigation/NavigationContainer'

/** For pages without any frame. */
export const bare = { hidePrimaryNavOnMobile: true, hidePrimaryNav: true, hideSecondaryNavigation: true }

/** What every page is given. Parameters and the address it takes from the router. */
export interface PageProps {
  client: ApolloClient
  token: string | null
  loggedInUser: CurrentUser | null
  userDataState: { loading: boolean; error?: ErrorLike }
}

interface Route {
  /** Matches everything below it too, unless it is exact. An empty path matches every address. */
  path: string
  exact?: boolean
}

export interface PageRoute extends Route {
  page: ComponentType<PageProps>
  /** For somebody who is logged in. */
  isPrivate?: boolean
}

export interface FrameRoute extends Route, Omit<FrameFlags, 'hideSecondaryNavigation'> {
  hideSecondaryNavigation?: boolean | 'for visitors'
}

export interface RouteTable {
  frames: readonly FrameRoute[]
  pages: readonly PageRoute[]
}

/** The first entry that matches the address. */
export const findRoute = <Entry extends Route>(entries: readonly Entry[], address: string) =>
  entries.find(({ path, exact = false }) => matchPath({ path, end: exact }, address))
