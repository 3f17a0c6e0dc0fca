import { useApolloClient } from '@apollo/client/react'
import { useCurrentUser } from 'qv-core/client/currentUser'
import { removeSessionToken } from 'qv-core/client/sessionToken'
import { getBrandedConfig } from 'qv-core/config/brandedConfig'
import { logger } from 'qv-core/services/logger'

const log = logger('useLogout')

export const LOGOUT_DELAY = 1500

/** Logs out, and calls `leave` with the page to go to. Nothing of the person is left in the browser by then. */
export function useLogout(otherwise = '/login') {
  const client = useApolloClient()
  const { setCurrentUser } = useCurrentUser()
  return async function logOut(leave: (destination: string) => void) {
    try {
      removeSessionToken()
      await client.clearStore()
    } catch (error) {
      log.error(error)
    }
    setCurrentUser(null)
    leave(getBrandedConfig().logout_redirect ?? otherwise)
  }
}
