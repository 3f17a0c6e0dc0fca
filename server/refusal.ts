import { GraphQLError } from 'graphql'

/** A plain sentence for the person who asked. Every other error is logged and shown as "Something went wrong". */
export class Refusal extends GraphQLError {}

export function demand(condition: unknown, sentence: string): asserts condition {
  if (!condition) throw new Refusal(sentence)
}
