import type { ApolloClient } from '@apollo/client'
import { useApolloClient } from '@apollo/client/react'
import { getSessionToken, setSessionToken } from 'qv-core/client/sessionToken'
import { leavePage } from 'qv-core/utilities/useConfirmBeforeUnload'
import { useCallback } from 'react'
import { useNavigate } from 'react-router'
import { startSession } from '../../account/login/startSession'

/** Clears the cache and leaves the page, so that nothing the previous user began there continues in the new user's name. */
export async function switchSession(client: ApolloClient, token: string, leave: () => void) {
  await client.clearStore().catch(() => undefined)
  setSessionToken(token)
  leavePage(leave)
}

/** Continues as the owner of the token, on the given page. */
export function useSwitchAccount() {
  const client = useApolloClient()
  const navigate = useNavigate()
  return useCallback(
    async (token: string | null | undefined, destination: string) => {
      if (!token) throw new Error('There was an error logging in. Please try again soon.')
      if (getSessionToken() === null) {
        await startSession(client, token)
        return navigate(destination)
      }
      await switchSession(client, token, () => location.assign(destination))
    },
    [client, navigate],
  )
}
