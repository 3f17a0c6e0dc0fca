import { ApolloLink, CombinedGraphQLErrors } from '@apollo/client'
import { isMarked } from 'qv-core/graphql/document'
import { randomId } from 'qv-core/utilities/randomId'
import { tap } from 'rxjs'

/**
 * The server may have done what it was asked although its answer never came. Whoever tries the same again sends the same
 * key, by which the server knows what it has made already.
 */
export function createSecondTryLink() {
  const unanswered = new Map<string, string>()
  return new ApolloLink((operation, forward) => {
    const { operationName, variables, query } = operation
    if (!isMarked(query, 'once')) return forward(operation)
    const question = JSON.stringify([operationName, variables])
    const key = unanswered.get(question) ?? randomId()
    unanswered.delete(question)
    operation.setContext(({ headers }) => ({ headers: { ...headers, 'Idempotency-Key': key } }))
    return forward(operation).pipe(
      tap({
        error(error) {
          if (!CombinedGraphQLErrors.is(error)) unanswered.set(question, key)
        },
      }),
    )
  })
}
