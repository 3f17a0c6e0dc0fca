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
  /** Where the same words give something and take it back, the screen says which of the two. */
  wanted?: unknown
}

/** They aren't kept in the browser. The server compares them. */
const withoutSecrets = (name: string, value: unknown) => (/password|token/i.test(name) ? undefined : value)

const isUndo = (name: string) => /^(archive|cancel|delete)/i.test(name)

/**
 * An answer can be lost on its way, and is asked for once more. The server may have done what it was asked: a change bears a
 * key, by which it knows that. Of what must not happen twice the key is kept for whoever tries the same again himself. As what he
 * has written, it survives the page, but not him.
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
    // Two at the same time are two.
    const known = read().find((each) => isAlike(each) && each.wanted === wanted && !running.has(each.key))
    const key = known?.key ?? randomId()
    running.add(key)
    if (isMarked(query, 'idempotent'))
      keep([...read().filter((each) => !isAlike(each) || (each.wanted === wanted && each.key !== key)), { key, name, question, wanted }])
    operation.setContext(({ headers }) => ({ headers: { ...headers, 'Idempotency-Key': key } }))
    // What was taken back may be given again in the same words, and the other way round.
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
