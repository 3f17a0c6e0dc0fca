import { useApolloClient } from '@apollo/client/react'
import type { LoginReply, loginWithPassword } from 'qv-core/client/login'
import { useEffect, useState } from 'react'
import { preloadMemberScreens } from '../../generic/lazyScreen'

/** A call of qv-core/client/login; without its arguments it gives nothing. */
type LoginRequest = () => ReturnType<typeof loginWithPassword>

/** Tells whether the call let the person in. It fails when there was no sound answer. */
export type LogIn = (call: LoginRequest) => Promise<boolean>

/** `enter` goes on in the name of whoever the token belongs to, where that takes more than asking again for what is on screen. */
export function useLogIn(enter?: (token: string) => Promise<void>) {
  const client = useApolloClient()
  const [isLoading, setIsLoading] = useState(false)
  const [errorMessage, setErrorMessage] = useState<LoginReply>()

  // Whoever types here is about to come in: the code of the pages behind comes meanwhile.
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
        if (enter) await enter(reply.token)
        else {
          const { startSession } = await import('./startSession')
          await startSession(client, reply.token)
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
  return { logIn, isLoading, errorMessage, setErrorMessage }
}
