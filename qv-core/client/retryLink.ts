import { ApolloLink, CombinedGraphQLErrors } from '@apollo/client'
import { isMarked } from 'qv-core/graphql/document'
import { randomId } from 'qv-core/utilities/randomId'
import { unsentText } from 'qv-core/utilities/unsentText'
import { catchError, tap, throwError } from 'rxjs'
import { getSessionOwner } from './sessionToken'

interface PendingMutation {
  key: string
  name: string
  question: string
  /** For mutations that toggle something with the same variables: the state that the user wants. */
  wanted?: unknown
}

/** Passwords and tokens are never written to browser storage. */
const withoutSecrets = (name: string, value: unknown) => (/password|token/i.test(name) ? undefined : value)

const isUndo = (name: string) => /^(archive|cancel|delete)/i.test(name)

/**
 * Retries a request once when its response was lost. Mutations carry an idempotency key, so that the server doesn't execute a retry a
 * second time. For mutations marked `@idempotent` the key is also stored until a response arrives, so that it is reused when the user
 * repeats the same action, even after a reload. A logout deletes the stored keys.
 */
export function createRetryLink() {
  const running = new Set<string>()
  return new ApolloLink((operation, forward) => {
    const { operationName: name = '', operationType, variables, query } = operation
    const ask = () =>
      forward(operation).pipe(catchError((error) => (error instanceof TypeError ? forward(operation) : throwError(() => error))))
    if (operationType !== 'mutation') return ask()
    if (isMarked(query, 'background')) return forward(operation)
    const storage = unsentText(getSessionOwner() ?? '', 'tries')
    const read = (): PendingMutation[] => JSON.parse(storage.read() || '[]')
    const keep = (tries: PendingMutation[]) => storage.keep(tries.length > 0 ? JSON.stringify(tries) : '')

    const { wanted } = operation.getContext()
    const question = JSON.stringify(variables, withoutSecrets)
    const isAlike = (each: PendingMutation) => each.name === name && each.question === question
    // An identical request that starts while the first is still running is a second action, not a retry.
    const known = read().find((each) => isAlike(each) && each.wanted === wanted && !running.has(each.key))
    const key = known?.key ?? randomId()
    running.add(key)
    if (isMarked(query, 'idempotent'))
      keep([...read().filter((each) => !isAlike(each) || (each.wanted === wanted && each.key !== key)), { key, name, question, wanted }])
    operation.setContext(({ headers }) => ({ headers: { ...headers, 'Idempotency-Key': key } }))
    // After an action was undone, the same action is a new one, and the other way round.
    const forget = () => keep(read().filter((each) => each.key !== key && isUndo(each.name) === isUndo(name)))
    return ask().pipe(
      tap({
        next: forget,
        error: (error) => void (CombinedGraphQLErrors.is(error) && forget()),
        finalize: () => void running.delete(key),
      }),
    )
  })
}
