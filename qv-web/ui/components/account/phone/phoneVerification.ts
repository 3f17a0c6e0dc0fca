import { type ApolloClient, CombinedGraphQLErrors } from '@apollo/client'
import { SendSmsVerificationCode } from 'qv-core/graphql/user/generated/mutations'
import type { ErrorCode } from 'qv-core/rules/errorCodes'

/** Sends a code to a number. Returns the server's error message if that failed. */
export async function sendPhoneCode(client: ApolloClient, phone: string): Promise<string | undefined> {
  const { data } = await client.mutate({ mutation: SendSmsVerificationCode, variables: { input: { phone, forLogin: false } } })
  const result = data?.sendSmsVerificationCode
  return result?.success ? undefined : (result?.error ?? '')
}

/**
 * Whether the server accepted the code that the mutation carries, or a message about another problem. `takenMessage` is used
 * for a number that already has an account.
 */
export async function isCodeAccepted(mutation: Promise<unknown>, takenMessage?: string): Promise<boolean | string> {
  try {
    await mutation
    return true
  } catch (error) {
    if (!CombinedGraphQLErrors.is(error)) throw error
    const [{ message, extensions }] = error.errors
    const code = extensions?.code as ErrorCode | undefined
    if (code === 'WRONG_CODE') return false
    // The user has cancelled the identity check.
    if (code === 'IDENTITY_NEEDED') return ''
    return (code === 'PHONE_TAKEN' && takenMessage) || message
  }
}
