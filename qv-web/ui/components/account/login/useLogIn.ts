import { useApolloClient } from '@apollo/client/react'
import { type LoginReply, loginWithPassword } from 'qv-core/client/login'
import { setSessionToken } from 'qv-core/client/sessionToken'
import { logger } from 'qv-core/services/logger'
import { leavePage } from 'qv-core/utilities/useConfirmBeforeUnload'
import { useEffect, useState } from 'react'
import { preloadMemberScreens } from '../../generic/lazyScreen'

const log = logger('useLogIn')

/** Calls one of the functions in qv-core/client/login. These return undefined if an argument is missing. */
type LoginRequest = () => ReturnType<typeof loginWithPassword>

/** Returns whether the login succeeded. Rejects if the server can't be reached. */
export type LogIn = (call: LoginRequest) => Promise<boolean>

/** `openSession` replaces the default `startSession`, which refetches everything on screen. */
export function useLogIn(openSession?: (token: string) => Promise<void>) {
  const client = useApolloClient()
  const [isLoading, setIsLoading] = useState(false)
  const [errorMessage, setErrorMessage] = useState<LoginReply>()

  // Typing means that a login is likely, so the code of the members' pages is preloaded.
  useEffect(() => {
    addEventListener('input', preloadMemberScreens, { once: true })
    return () => removeEventListener('input', preloadMemberScreens)
  }, [])

  const logIn: LogIn = async (call) => {
    setIsLoading(true)
    try {
      const [status, reply] = (await call()) ?? []
      if (reply?.token) {
        setErrorMessage(undefined)
        if (openSession) await openSession(reply.token)
        else {
          const session = await import('./startSession').catch(() => undefined)
          if (session) await session.startSession(client, reply.token)
          else {
            // An update of the server has replaced the code. The reloaded page starts with this session.
            setSessionToken(reply.token)
            leavePage(() => location.reload())
          }
        }
        return true
      }
      if (!reply || status === 200) throw new Error('Received unexpected response while logging in')
      setErrorMessage(reply)
      return false
    } finally {
      setIsLoading(false)
    }
  }

  /** Returns whether the login succeeded. `errorMessage` tells why it failed. */
  const logInWithPassword = (...credentials: Parameters<typeof loginWithPassword>) =>
    logIn(() => loginWithPassword(...credentials)).catch((error) => {
      log.error(error)
      setErrorMessage({ message: 'There was an error logging in. Please try again soon.' })
      return false
    })

  return { logIn, logInWithPassword, isLoading, errorMessage, setErrorMessage }
}
