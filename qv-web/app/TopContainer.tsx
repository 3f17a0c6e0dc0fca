import type { ApolloClient } from '@apollo/client'
import { getSessionToken } from 'qv-core/client/sessionToken'
import { APP_CONFIG } from 'qv-core/config/appConfig'
import { getBrandedConfig } from 'qv-core/config/brandedConfig'
import { shellPlugins } from 'qv-core/services/phoneShell'
import { canPush } from 'qv-core/services/push/firebase'
import { useEffect } from 'react'
import { useLocation } from 'react-router'
import { lazyScreen } from '../ui/components/generic/lazyScreen'
import { RightSidebar } from '../ui/components/sidebar/RightSidebar'
import { ModalRenderer } from '../ui/dsc/overlay/ModalRenderer'
import { useNewToastActions } from '../ui/dsc/toast/NewToastProvider'
import { NewToastRenderer } from '../ui/dsc/toast/NewToastRenderer'
import { ToastRenderer } from '../ui/dsc/toast/ToastRenderer'
import { DeepLinkListener } from './DeepLinkListener'
import { MainRoutes } from './routes/MainRoutes'
import { TamberlyRoutes } from './routes/TamberlyRoutes'
import { useFlowPageClass } from './start/useFlowPageClass'
import { useLinkCatcher } from './useLinkCatcher'
import { useLoadedUser } from './useLoadedUser'
import { usePageViewTracking } from './usePageViewTracking'

const Routes = APP_CONFIG.public.configName === 'tamberly-sfl' ? TamberlyRoutes : MainRoutes
const PushNotificationListeners = lazyScreen(() => import('qv-core/services/push/PushNotificationListeners'))

/** The running client: who is here, the route table, and what lies over every page. */
export function TopContainer({ client }: { client: ApolloClient }) {
  usePageViewTracking(getBrandedConfig().GATracking?.GA_ID)
  useFlowPageClass()
  useLinkCatcher()
  useShellBars()
  useClosingToast()
  const user = useLoadedUser()

  return (
    <>
      <DeepLinkListener />
      {user.loggedInUser && canPush() && <PushNotificationListeners client={client} />}
      <Routes client={client} token={getSessionToken()} {...user} />
      <RightSidebar />
      <ModalRenderer />
      <ToastRenderer />
      <NewToastRenderer />
    </>
  )
}

/** The phone's status bar and keyboard leave the page as it is. */
function useShellBars() {
  useEffect(() => {
    const { StatusBar, Keyboard } = shellPlugins()
    StatusBar?.setStyle({ style: 'DARK' })
    StatusBar?.show()
    Keyboard?.setScroll({ isDisabled: true })
  }, [])
}

/** A floating card belongs to the page on which it appeared. */
function useClosingToast() {
  const location = useLocation()
  const { closeToast } = useNewToastActions()
  // biome-ignore lint/correctness/useExhaustiveDependencies: closes with each change of page
  useEffect(closeToast, [location])
}
