import { useApolloClient } from '@apollo/client/react'
import { getSessionToken, setSessionToken } from 'qv-core/client/sessionToken'
import { leavePage } from 'qv-core/utilities/useQuestionBeforeUnload'
import { useCallback } from 'react'
import { useNavigate } from 'react-router'
import { enterAccount } from '../../account/login/enterAccount'

/** Goes on as the person to whom the token belongs, on the page that is named. */
export function useEnterAccount() {
  const client = useApolloClient()
  const navigate = useNavigate()
  return useCallback(
    async (token: string | null | undefined, destination: string) => {
      if (!token) throw new Error('There was an error logging in. Please try again soon.')
      if (getSessionToken() === null) {
        await enterAccount(client, token)
        return navigate(destination)
      }
      // Nothing that somebody else has begun here goes on in the new name.
      await client.clearStore().catch(() => undefined)
      setSessionToken(token)
      leavePage(() => location.assign(destination))
    },
    [client, navigate],
  )
}
