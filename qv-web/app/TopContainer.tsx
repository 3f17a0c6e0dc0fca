import type { ApolloClient } from '@apollo/client'
import { getSessionToken, onLoginChange, onLoginChangeElsewhere } from 'qv-core/client/sessionToken'
import { IS_QUEST_EDITION } from 'qv-core/config/appConfig'
import { getBrandedConfig } from 'qv-core/config/brandedConfig'
import { shellPlugins } from 'qv-core/services/phoneShell'
import { canPush } from 'qv-core/services/push/firebase'
import { useEffect, useState } from 'react'
import { useLocation } from 'react-router'
import { canClaimAccount } from '../ui/components/account/userKinds'
import { isHome, useIsSamplingPending } from '../ui/components/feed/EngagementSamplingProvider'
import { ErrorBoundary } from '../ui/components/generic/ErrorBoundary'
import { lazyScreen, preloadedScreen } from '../ui/components/generic/lazyScreen'
import { useSearchState } from '../ui/components/search/SearchProvider'
import { SearchOverlay } from '../ui/components/search/screens'
import { useNewToastActions } from '../ui/dsc/toast/NewToastProvider'
import { DeepLinkListener } from './DeepLinkListener'
import { MainRoutes } from './routes/MainRoutes'
import { useFlowPageClass } from './start/useFlowPageClass'
import { useLinkInterceptor } from './useLinkInterceptor'
import type { LoadedUser } from './useLoadedUser'
import { usePageViewTracking } from './usePageViewTracking'

const QuestRoutes = lazyScreen(async () => ({ default: (await import('./routes/TamberlyRoutes')).TamberlyRoutes }))
const Routes = IS_QUEST_EDITION ? QuestRoutes : MainRoutes
const Overlays = lazyScreen(() => import('./Overlays'))

const ClaimAccountBanner = lazyScreen(() => import('../ui/components/account/claim/ClaimAccountBanner'))
const PushNotificationListeners = lazyScreen(() => import('qv-core/services/push/PushNotificationListeners'))

const UserLoader = preloadedScreen(() => import('./useLoadedUser'))

/** The running client: the current user, the routes, and everything that is displayed over the pages. */
export function TopContainer({ client }: { client: ApolloClient }) {
  usePageViewTracking(getBrandedConfig().GATracking?.GA_ID)
  useFlowPageClass()
  useLinkInterceptor()
  useShellBars()
  const hasLogin = useHasLogin()
  const hasOverlays = useIsFirstPaintOver() || hasLogin
  const [loadedUser, setLoadedUser] = useState<LoadedUser>()
  // The cached user and the posts of the home page are available within a moment. Wait for both, so that the page renders only once.
  const [startedLoggedIn] = useState(hasLogin)
  const [startedAtHome] = useState(isHome(useLocation()))
  const isWaitingForPosts = useIsSamplingPending() && startedAtHome && Boolean(loadedUser?.loggedInUser)
  const isReady = !startedLoggedIn || (loadedUser !== undefined && !isWaitingForPosts)
  useClaimPrompt(loadedUser?.loggedInUser)
  const user = loadedUser ?? { loggedInUser: null, userDataState: { loading: hasLogin, retry: () => undefined } }

  return (
    <>
      <DeepLinkListener />
      <ErrorBoundary>{hasLogin && <UserLoader report={setLoadedUser} />}</ErrorBoundary>
      {user.loggedInUser && canPush() && <PushNotificationListeners client={client} />}
      {isReady && <Routes client={client} token={getSessionToken()} {...user} />}
      <ErrorBoundary>{hasOverlays && <Overlays />}</ErrorBoundary>
      <Search />
    </>
  )
}

function Search() {
  const { isVisible } = useSearchState()
  return (
    isVisible && (
      <ErrorBoundary>
        <SearchOverlay />
      </ErrorBoundary>
    )
  )
}

/** Whether a user has been logged in at any time since the page was opened. */
function useHasLogin() {
  const [hasLogin, setHasLogin] = useState(() => getSessionToken() !== null)
  useEffect(() => {
    const update = () => getSessionToken() !== null && setHasLogin(true)
    const removeListeners = [onLoginChange(update), onLoginChangeElsewhere(update)]
    return () => {
      for (const removeListener of removeListeners) removeListener()
    }
  }, [])
  return hasLogin
}

/** For visitors, overlays are mounted one second after the first paint, or on the first press or key. */
function useIsFirstPaintOver() {
  const [isOver, setIsOver] = useState(false)
  useEffect(() => {
    const start = () => setIsOver(true)
    const timer = setTimeout(start, 1000)
    addEventListener('pointerdown', start, { once: true })
    addEventListener('keydown', start, { once: true })
    return () => clearTimeout(timer)
  }, [])
  return isOver
}

/** Sets up the phone's status bar, and keeps the keyboard from scrolling the page. */
function useShellBars() {
  useEffect(() => {
    const { StatusBar, Keyboard } = shellPlugins()
    StatusBar?.setStyle({ style: 'DARK' })
    StatusBar?.show()
    Keyboard?.setScroll({ isDisabled: true })
  }, [])
}

/** Asks users who have only given a name to claim their account. The messages page has a prompt of its own. */
function useClaimPrompt(user?: LoadedUser['loggedInUser']) {
  const { pathname } = useLocation()
  const { newToast, closeToast } = useNewToastActions()
  const isAsked = canClaimAccount(user) && !pathname.startsWith('/messages')
  // biome-ignore lint/correctness/useExhaustiveDependencies: the toast belongs to the page on which it appeared
  useEffect(() => {
    if (isAsked) newToast(<ClaimAccountBanner />, { className: 'claim-ephemeral-account-toast' })
    else closeToast()
  }, [pathname, isAsked])
}
