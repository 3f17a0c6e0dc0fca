import { buildApi } from './api'
import { Context } from './context'
import { Execution } from './http/execution'

let execution: Execution | undefined

/** What the API answers to a person, or to a visitor; an error is thrown with its message. */
export async function ask<Answer = Record<string, never>>(
  userId: string | undefined,
  query: string,
  variables: object = {},
): Promise<Answer> {
  execution ??= new Execution(buildApi())
  const { data, errors } = await execution.answer({ query, variables }, new Context(userId))
  if (errors) throw new Error(errors.map((error) => error.message).join('\n'))
  return data as Answer
}
