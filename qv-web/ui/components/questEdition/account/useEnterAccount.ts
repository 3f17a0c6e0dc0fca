import { useApolloClient } from '@apollo/client/react'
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
      await enterAccount(client, token)
      navigate(destination)
    },
    [client, navigate],
  )
}
