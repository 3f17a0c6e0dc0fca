import { CombinedGraphQLErrors } from '@apollo/client'
import { useCurrentUser } from 'qv-core/client/currentUser'
import { loginWithPassword } from 'qv-core/client/login'
import { renewLogin, setSessionToken } from 'qv-core/client/sessionToken'
import { type UpdatePasswordMutationVariables, useUpdatePasswordMutation } from 'qv-core/graphql/user/generated/mutations'

/**
 * Changes the person's password. All logins end with the old one, since somebody else may have a copy of them: this browser
 * logs in anew with what was just typed, and all its windows go on.
 */
export function useChangePassword() {
  const { currentUser } = useCurrentUser()
  const [updatePassword] = useUpdatePasswordMutation()

  async function logIn(password: string) {
    const [, reply] = (await loginWithPassword(currentUser?._id ?? '', password)) ?? []
    if (reply?.token) setSessionToken(reply.token)
    return Boolean(reply?.token)
  }
  return (variables: UpdatePasswordMutationVariables) =>
    renewLogin(async () => {
      let failure: unknown
      try {
        await updatePassword({ variables })
      } catch (error) {
        if (CombinedGraphQLErrors.is(error)) throw error
        failure = error
      }
      // Without an answer, only the new password tells whether it counts.
      const isIn = await logIn(variables.newPassword).catch(() => false)
      if (failure && !isIn) throw failure
    })
}
