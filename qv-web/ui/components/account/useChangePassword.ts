import { CombinedGraphQLErrors } from '@apollo/client'
import { useApolloClient } from '@apollo/client/react'
import { useCurrentUser } from 'qv-core/client/currentUser'
import { loginWithPassword } from 'qv-core/client/login'
import { renewLogin, setSessionToken } from 'qv-core/client/sessionToken'
import { type UpdatePasswordMutationVariables, useUpdatePasswordMutation } from 'qv-core/graphql/user/generated/mutations'
import { pushUtilities } from 'qv-core/services/push/pushUtilities'
import { sleep } from 'qv-core/utilities/timers'

const RETRY_DELAY = 1000
/** Login attempts if the update's result was lost. If all of them fail, the update counts as failed. */
const MAX_ATTEMPTS = 5

/**
 * Changes the current user's password. This ends all their sessions, as others may have a copy of a token. The browser then
 * logs in again with the new password, so that all its windows stay logged in.
 */
export function useChangePassword() {
  const client = useApolloClient()
  const { currentUser } = useCurrentUser()
  const [updatePassword] = useUpdatePasswordMutation({ context: { renewsLogin: true } })

  /** Retries while the server is unreachable or overloaded. */
  async function logIn(password: string, maxAttempts: number) {
    for (let attempt = 0; attempt < maxAttempts; attempt++) {
      if (attempt > 0) await sleep(RETRY_DELAY)
      const [status, reply] = (await loginWithPassword(currentUser?._id ?? '', password).catch(() => undefined)) ?? []
      if (reply?.token) {
        setSessionToken(reply.token)
        return true
      }
      if (status === 401 || status === 403) return false
    }
    return false
  }
  return (variables: UpdatePasswordMutationVariables) =>
    renewLogin(async () => {
      const updateError = await updatePassword({ variables }).then(
        () => undefined,
        (error: unknown) => error,
      )
      if (CombinedGraphQLErrors.is(updateError)) throw updateError
      // When the update's result was lost, a login with the new password shows whether it was changed.
      const isLoggedIn = await logIn(variables.newPassword, updateError ? MAX_ATTEMPTS : Number.POSITIVE_INFINITY)
      if (updateError && !isLoggedIn) throw updateError
      // The server drops push tokens that were registered before the password changed.
      void pushUtilities.syncPushTokens(client)
    })
}
