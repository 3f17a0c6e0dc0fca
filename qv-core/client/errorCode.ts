import { CombinedGraphQLErrors } from '@apollo/client'
import type { ErrorCode } from 'qv-core/rules/errorCodes'

/** What the server refused, where it says so for screens to read. */
export const errorCode = (error: unknown) =>
  CombinedGraphQLErrors.is(error) ? (error.errors[0]?.extensions?.code as ErrorCode | undefined) : undefined
