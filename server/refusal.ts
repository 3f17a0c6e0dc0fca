import { GraphQLError } from 'graphql'

/** A plain sentence for the person who asked. Every other error is logged and shown as "Something went wrong". */
export class Refusal extends GraphQLError {
  /** For answers over plain HTTP. */
  readonly status: number = 400
}

export class TooOften extends Refusal {
  override readonly status = 429
}

export function demand(condition: unknown, sentence: string): asserts condition {
  if (!condition) throw new Refusal(sentence)
}
