import type { TypedDocumentNode } from '@apollo/client'
import { parse, print, subscribe } from 'graphql'
import type { Session } from '../account/session'
import { Context } from '../api/context'
import { buildApiSchema } from '../api/schema'
import { QueryExecutor } from '../http/execution'

/** Only valid after `skipIdentityCheck`. */
export const IDENTITY_PROOF = 'proof'

let execution: QueryExecutor | undefined

/** Runs a query as a user or a visitor, and returns its data. Errors are thrown. */
export async function ask<Answer = Record<string, never>, Variables extends object = object>(
  userId: string | undefined,
  query: string | TypedDocumentNode<Answer, Variables>,
  variables?: Variables,
  session?: Session,
): Promise<Answer> {
  execution ??= new QueryExecutor(buildApiSchema())
  const text = typeof query === 'string' ? query : print(query)
  const context = new Context(userId, session)
  context.identityProof = IDENTITY_PROOF
  const { data, errors } = await execution.execute({ query: text, variables }, context)
  if (errors) throw new Error(errors.map((error) => error.message).join('\n'))
  return data as Answer
}

/** Subscribes as a user or a visitor. The returned list grows with each event: await `waitForEvents()` before checking it. */
export async function collectEvents<Answer = Record<string, never>, Variables extends object = object>(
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
  const received: Answer[] = []
  void (async () => {
    for await (const { data, errors } of stream) {
      if (errors) throw new Error(errors.map((error) => error.message).join('\n'))
      received.push(data as Answer)
    }
  })()
  return received
}

/** Resolves after all pending events have been delivered. */
export const waitForEvents = () => new Promise((resolve) => setTimeout(resolve))
