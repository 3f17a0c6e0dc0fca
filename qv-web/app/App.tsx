import { ApolloProvider } from '@apollo/client/react'
import { useGraphQLClient } from 'qv-core/client/useGraphQLClient'
import { useSessionToken } from 'qv-core/client/useSessionToken'
import { useEffect } from 'react'
import { BrowserRouter } from 'react-router'
import { ErrorBoundary } from '../ui/components/generic/ErrorBoundary'
import { OverlayRoots } from '../ui/dsc/overlay/OverlayRoots'
import './App.css'
import { AppProviders } from './AppProviders'
import { AppStoreProvider, appStore } from './appStore'
import { DeepLinkListener } from './DeepLinkListener'
import { HeadMeta } from './HeadMeta'
import { useAppBootstrap } from './start/useAppBootstrap'
import { TopContainer } from './TopContainer'

export function App() {
  const { migratingUser, migratedUser } = useSessionToken()
  const { client } = useGraphQLClient()
  useAppBootstrap()

  // Drop everything cached under the previous login.
  useEffect(() => {
    if (migratedUser) client?.resetStore()
  }, [migratedUser, client])

  const isReady = client && !migratingUser
  return (
    <>
      <HeadMeta />
      {/* Without transitions, a route's frame appears in the next paint instead of when its page is ready. */}
      <BrowserRouter useTransitions={false}>
        {isReady ? (
          <ApolloProvider client={client}>
            <AppStoreProvider value={appStore}>
              {/* The last resort, so that no error leaves a blank page. */}
              <ErrorBoundary isPage>
                <AppProviders>
                  <TopContainer client={client} />
                </AppProviders>
              </ErrorBoundary>
            </AppStoreProvider>
          </ApolloProvider>
        ) : (
          <DeepLinkListener />
        )}
      </BrowserRouter>
      <div className="black-notch-area" />
      <OverlayRoots />
    </>
  )
}
