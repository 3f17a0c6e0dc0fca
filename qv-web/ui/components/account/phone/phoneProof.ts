import { type ApolloClient, CombinedGraphQLErrors } from '@apollo/client'
import { SendSmsVerificationCode } from 'qv-core/graphql/user/generated/mutations'
import type { RefusalCode } from 'qv-core/rules/refusalCodes'

const TAKEN: RefusalCode = 'PHONE_TAKEN'

/** Sends a code to a number that no account has yet. A refusal comes back in the server's words, or as `taken` when there is an account. */
export async function sendPhoneCode(client: ApolloClient, phone: string, taken?: string): Promise<string | undefined> {
  const { data } = await client.mutate({ mutation: SendSmsVerificationCode, variables: { input: { phone, forLogin: false } } })
  const answer = data?.sendSmsVerificationCode
  if (answer?.success) return undefined
  return (answer?.code === TAKEN && taken) || (answer?.error ?? '')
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
