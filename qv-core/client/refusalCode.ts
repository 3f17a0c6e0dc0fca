import { CombinedGraphQLErrors } from '@apollo/client'
import type { RefusalCode } from 'qv-core/rules/refusalCodes'

/** What the server refused, where it says so for screens to read. */
export const refusalCode = (error: unknown) =>
  CombinedGraphQLErrors.is(error) ? (error.errors[0]?.extensions?.code as RefusalCode | undefined) : undefined
