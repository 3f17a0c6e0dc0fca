import { useCurrentUser } from 'qv-core/client/currentUser'
import { getSessionToken } from 'qv-core/client/sessionToken'
import { APP_CONFIG } from 'qv-core/config/appConfig'
import { useCurrentUserSimpleQuery } from 'qv-core/graphql/user/generated/queries'
import { whenIdle } from 'qv-core/utilities/timers'
import { use, useCallback, useEffect, useLayoutEffect, useRef } from 'react'
import { useTranslation } from 'react-i18next'
import { hookComponent } from '../ui/components/generic/hookComponent'
import { useWallet } from '../ui/components/wallet/useWallet'
import { ToastContext } from '../ui/dsc/toast/ToastProvider'

export type LoadedUser = ReturnType<typeof useLoadedUser>

/** Loads the current user and shares it with all screens. */
function useLoadedUser() {
  const { t } = useTranslation()
  const { showToast } = use(ToastContext)
  const { currentUser, setCurrentUser, setRefetch } = useCurrentUser()
  const { initWallet } = useWallet()
  const { data, loading, error, refetch: refetchQuery } = useCurrentUserSimpleQuery()
  // Without a session the cache can only contain a user who has logged out.
  const isLoggedIn = getSessionToken() !== null
  const loggedInUser = (isLoggedIn && data?.currentUser) || null

  // Never rejects: callers refetch after a mutation, which has succeeded even if this query fails.
  const refetch = useCallback(async () => {
    const result = await refetchQuery().catch(() => undefined)
    if (!result) return undefined
    const user = result.data?.currentUser ?? null
    setCurrentUser(user)
    return user
  }, [refetchQuery, setCurrentUser])

  useLayoutEffect(() => {
    if (!loggedInUser) return
    setCurrentUser(loggedInUser)
    setRefetch(() => refetch)
  }, [loggedInUser, refetch, setCurrentUser, setRefetch])

  const userId = currentUser?._id
  // biome-ignore lint/correctness/useExhaustiveDependencies: one wallet per user
  useEffect(() => {
    if (userId && APP_CONFIG.public.torus) return whenIdle(initWallet)
  }, [userId])

  // The user logged out in another window.
  const hasLeft = Boolean(currentUser) && !isLoggedIn
  useEffect(() => {
    if (hasLeft) setCurrentUser(null)
  }, [hasLeft, setCurrentUser])

  // Once the user is loaded, only refetches after a mutation can fail, and these need no message.
  const hasLoaded = useRef(false)
  useEffect(() => {
    if (loggedInUser && !loading && !error) hasLoaded.current = true
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: shown once per error
  useEffect(() => {
    if (error && !hasLoaded.current) showToast(t('common:user_not_loaded', 'Sorry, unable to load user.'), null, 6000)
  }, [error])

  return { loggedInUser, userDataState: { loading, error, retry: refetch } }
}

export default hookComponent(useLoadedUser)
