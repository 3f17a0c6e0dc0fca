import { whenPageLoaded } from 'qv-core/utilities/timers'
import { useEffect } from 'react'
import { Route, Routes, useLocation } from 'react-router'
import { ErrorBoundary } from '../../ui/components/generic/ErrorBoundary'
import { useScrollRestoration } from '../../ui/components/generic/useScrollRestoration'
import { NavigationContainer } from '../../ui/components/navigation/NavigationContainer'
import { RouteHistoryProvider } from '../../ui/components/navigation/RouteHistoryProvider'
import type { PageProps } from '../../ui/pages/pageProps'
import { PrivateRoute } from './PrivateRoute'
import { findPage, type PageRoute, type RouteTable } from './routeTable'

/** The frame and page of a route table for the current URL. */
export function RouteSwitch({ frame, pages, preloaded, ...props }: RouteTable & PageProps) {
  const { pathname } = useLocation()
  useEffect(
    () =>
      whenPageLoaded(() => {
        for (const { preload } of preloaded) preload?.()
      }),
    [preloaded],
  )
  const route = findPage(pages, pathname)
  const { hideSecondaryNavigation, ...flags } = route.frame ?? frame
  return (
    <RouteHistoryProvider>
      <ScrollRestoration />
      <NavigationContainer
        {...flags}
        hideSecondaryNavigation={hideSecondaryNavigation === 'for visitors' ? !props.loggedInUser : hideSecondaryNavigation}
      />
      <main>
        {/* The router provides the path's parameters. A page with several paths stays mounted when the path changes. */}
        <Routes key={pages.findIndex((entry) => entry.page === route.page)}>
          <Route path={route.exact ? route.path : `${route.path}/*`} element={<Page {...route} props={props} />} />
        </Routes>
      </main>
    </RouteHistoryProvider>
  )
}

function Page({ page: Content, isPrivate, login, props }: PageRoute & { props: PageProps }) {
  const { pathname } = useLocation()
  const content = <Content {...props} />
  return (
    <ErrorBoundary isPage resetKey={pathname}>
      {isPrivate ? <PrivateRoute login={login}>{content}</PrivateRoute> : content}
    </ErrorBoundary>
  )
}

function ScrollRestoration() {
  useScrollRestoration()
  return null
}
