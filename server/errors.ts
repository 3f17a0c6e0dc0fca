import { GraphQLError } from 'graphql'
import type { ErrorCode } from 'qv-core/rules/errorCodes'

/** An error whose message is shown to the user. Unexpected errors are logged instead, and shown as "Something went wrong". */
export class UserError extends GraphQLError {
  /** The HTTP status outside of GraphQL. */
  readonly status: number = 400

  constructor(sentence: string, code?: ErrorCode) {
    super(sentence, { extensions: code && { code } })
  }
}

export class RateLimitError extends UserError {
  override readonly status = 429
}

export function isDiskFull(error: unknown): boolean {
  const { code, message } = error instanceof Error ? (error as NodeJS.ErrnoException) : {}
  return code === 'ENOSPC' || /disk is full/.test(message ?? '')
}

export function ensure(condition: unknown, sentence: string, code?: ErrorCode): asserts condition {
  if (!condition) throw new UserError(sentence, code)
}
