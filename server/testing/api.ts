import type { TypedDocumentNode } from '@apollo/client'
import { parse, print, subscribe } from 'graphql'
import { Context } from '../api/context'
import { buildApiSchema } from '../api/schema'
import { QueryExecutor } from '../http/execution'

let execution: QueryExecutor | undefined

/** What the API answers to a person, or to a visitor; an error is thrown with its message. Takes the client's own documents as well. */
export async function ask<Answer = Record<string, never>, Variables extends object = object>(
  userId: string | undefined,
  query: string | TypedDocumentNode<Answer, Variables>,
  variables?: Variables,
): Promise<Answer> {
  execution ??= new QueryExecutor(buildApiSchema())
  const text = typeof query === 'string' ? query : print(query)
  const { data, errors } = await execution.execute({ query: text, variables }, new Context(userId))
  if (errors) throw new Error(errors.map((error) => error.message).join('\n'))
  return data as Answer
}

/** Everything that a subscription tells a person from now on, as a list that grows; see `heard`. */
export async function hear<Answer = Record<string, never>, Variables extends object = object>(
  userId: string | undefined,
  query: string | TypedDocumentNode<Answer, Variables>,
  variables?: Variables,
): Promise<Answer[]> {
  execution ??= new QueryExecutor(buildApiSchema())
  const stream = await subscribe({
    schema: execution.schema,
    document: typeof query === 'string' ? parse(query) : query,
    variableValues: { ...variables },
    contextValue: new Context(userId),
  })
  if (!(Symbol.asyncIterator in stream)) throw new Error(stream.errors?.map((error) => error.message).join('\n'))
  const told: Answer[] = []
  void (async () => {
    for await (const { data, errors } of stream) {
      if (errors) throw new Error(errors.map((error) => error.message).join('\n'))
      told.push(data as Answer)
    }
  })()
  return told
}

/** After it everybody has heard what there was to hear. */
export const heard = () => new Promise((resolve) => setTimeout(resolve))
