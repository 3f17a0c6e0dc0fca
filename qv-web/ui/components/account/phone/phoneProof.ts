import { type ApolloClient, CombinedGraphQLErrors } from '@apollo/client'
import { SendSmsVerificationCode } from 'qv-core/graphql/user/generated/mutations'

/** Sends a code to a number that no account has yet. Gives the server's reason when it refuses. */
export async function sendPhoneCode(client: ApolloClient, phone: string): Promise<string | undefined> {
  const { data } = await client.mutate({ mutation: SendSmsVerificationCode, variables: { input: { phone, forLogin: false } } })
  const answer = data?.sendSmsVerificationCode
  return answer?.success ? undefined : (answer?.error ?? '')
}

/** Whether the server took the code that a mutation carries. */
export async function isCodeAccepted(mutation: Promise<unknown>): Promise<boolean> {
  try {
    await mutation
    return true
  } catch (error) {
    if (CombinedGraphQLErrors.is(error)) return false
    throw error
  }
}
