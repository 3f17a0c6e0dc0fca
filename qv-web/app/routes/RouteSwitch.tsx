import { whenComplete } from 'qv-core/utilities/timers'
import { useEffect } from 'react'
import { Route, Routes, useLocation } from 'react-router'
import { ErrorBoundary } from '../../ui/components/generic/ErrorBoundary'
import { useScrollMemory } from '../../ui/components/generic/useScrollMemory'
import { NavigationContainer } from '../../ui/components/navigation/NavigationContainer'
import { RouteHistoryProvider } from '../../ui/components/navigation/RouteHistoryProvider'
import type { PageProps } from '../../ui/pages/pageProps'
import { PrivateRoute } from './PrivateRoute'
import { findPage, type PageRoute, type RouteTable } from './routeTable'

/** The frame and the page that a route table has for the present address. */
export function RouteSwitch({ frame, pages, expected, ...props }: RouteTable & PageProps) {
  const { pathname } = useLocation()
  useEffect(
    () =>
      whenComplete(() => {
        for (const { prepare } of expected) prepare?.()
      }),
    [expected],
  )
  const page = findPage(pages, pathname)
  const { hideSecondaryNavigation, ...flags } = page.frame ?? frame
  return (
    <RouteHistoryProvider>
      <ScrollMemory />
      <NavigationContainer
        {...flags}
        hideSecondaryNavigation={hideSecondaryNavigation === 'for visitors' ? !props.loggedInUser : hideSecondaryNavigation}
      />
      <main>
        {/* The router reads the path's parameters for the page. A page that has several addresses stays while they change. */}
        <Routes key={pages.findIndex((entry) => entry.page === page.page)}>
          <Route path={page.exact ? page.path : `${page.path}/*`} element={<Page {...page} props={props} />} />
        </Routes>
      </main>
    </RouteHistoryProvider>
  )
}

function Page({ page: Content, isPrivate, login, props }: PageRoute & { props: PageProps }) {
  const { pathname } = useLocation()
  const content = <Content {...props} />
  return (
    <ErrorBoundary isPage place={pathname}>
      {isPrivate ? <PrivateRoute login={login}>{content}</PrivateRoute> : content}
    </ErrorBoundary>
  )
}

function ScrollMemory() {
  useScrollMemory()
  return null
}
