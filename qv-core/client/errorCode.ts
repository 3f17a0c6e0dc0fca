import { CombinedGraphQLErrors } from '@apollo/client'
import type { ErrorCode } from 'qv-core/rules/errorCodes'

/** The `ErrorCode` of a GraphQL error, if the server has set one. */
export const errorCode = (error: unknown) =>
  CombinedGraphQLErrors.is(error) ? (error.errors[0]?.extensions?.code as ErrorCode | undefined) : undefined
