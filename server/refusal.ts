import { GraphQLError } from 'graphql'
import type { RefusalCode } from 'qv-core/rules/refusalCodes'

/** A plain sentence for the person who asked. Every other error is logged and shown as "Something went wrong". */
export class Refusal extends GraphQLError {
  /** For answers over plain HTTP. */
  readonly status: number = 400

  constructor(sentence: string, code?: RefusalCode) {
    super(sentence, { extensions: code && { code } })
  }
}

export class TooOften extends Refusal {
  override readonly status = 429
}

export function demand(condition: unknown, sentence: string, code?: RefusalCode): asserts condition {
  if (!condition) throw new Refusal(sentence, code)
}
