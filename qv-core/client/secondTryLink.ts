import { ApolloLink, CombinedGraphQLErrors } from '@apollo/client'
import { randomId } from 'qv-core/utilities/randomId'
import { tap } from 'rxjs'

/** What makes something that nobody wants twice. */
const MAKES = ['AddComment', 'AddMessage', 'CreateCard']

/**
 * The server may have done what it was asked although its answer never came. Whoever tries the same again sends the same
 * key, by which the server knows what it has made already.
 */
export function createSecondTryLink() {
  const unanswered = new Map<string, string>()
  return new ApolloLink((operation, forward) => {
    const { operationName, variables } = operation
    if (!operationName || !MAKES.includes(operationName)) return forward(operation)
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
