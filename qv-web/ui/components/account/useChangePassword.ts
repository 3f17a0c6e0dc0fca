import { CombinedGraphQLErrors } from '@apollo/client'
import { useApolloClient } from '@apollo/client/react'
import { useCurrentUser } from 'qv-core/client/currentUser'
import { loginWithPassword } from 'qv-core/client/login'
import { renewLogin, setSessionToken } from 'qv-core/client/sessionToken'
import { type UpdatePasswordMutationVariables, useUpdatePasswordMutation } from 'qv-core/graphql/user/generated/mutations'
import { pushUtilities } from 'qv-core/services/push/pushUtilities'
import { sleep } from 'qv-core/utilities/timers'

const RETRY_DELAY = 1000
/** When nobody knows whether the new password counts. */
const MAX_TRIES = 5

/**
 * Changes the person's password. All logins end with the old one, since somebody else may have a copy of them: this browser
 * logs in anew with what was just typed, and all its windows go on.
 */
export function useChangePassword() {
  const client = useApolloClient()
  const { currentUser } = useCurrentUser()
  const [updatePassword] = useUpdatePasswordMutation({ context: { renewsLogin: true } })

  /** The server may be out of reach just now, or have no time. */
  async function logIn(password: string, tries: number) {
    for (let tried = 0; tried < tries; tried++) {
      if (tried > 0) await sleep(RETRY_DELAY)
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
      const failure = await updatePassword({ variables }).then(
        () => undefined,
        (error: unknown) => error,
      )
      if (CombinedGraphQLErrors.is(failure)) throw failure
      // Without an answer, only the new password tells whether it counts.
      const isIn = await logIn(variables.newPassword, failure ? MAX_TRIES : Number.POSITIVE_INFINITY)
      if (failure && !isIn) throw failure
      // Devices from before a new password get no push messages.
      void pushUtilities.syncPushTokens(client)
    })
}
