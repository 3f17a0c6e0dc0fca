import { ApolloLink, CombinedGraphQLErrors } from '@apollo/client'
import { isMarked } from 'qv-core/graphql/document'
import { randomId } from 'qv-core/utilities/randomId'
import { unsentText } from 'qv-core/utilities/unsentText'
import { tap } from 'rxjs'
import { getSessionOwner } from './sessionToken'

/** They aren't kept in the browser. The server compares them. */
const withoutSecrets = (name: string, value: unknown) => (/password|token/i.test(name) ? undefined : value)

/**
 * The server may have done what it was asked although its answer never came. Whoever tries the same again sends the same
 * key, by which the server knows what it has made already. As what he has written, the key survives the page, but not him.
 */
export function createSecondTryLink() {
  const running = new Set<string>()
  return new ApolloLink((operation, forward) => {
    const { operationName, variables, query } = operation
    if (!isMarked(query, 'once')) return forward(operation)
    const unanswered = unsentText(getSessionOwner() ?? '', `try ${JSON.stringify([operationName, variables], withoutSecrets)}`)
    const [known = '', meaning] = unanswered.read().split(' ')
    // Where the same words give something and take it back, the screen says by `wanted` which of the two.
    const wanted = String(operation.getContext().wanted)
    // Two at the same time are two.
    const key = known && meaning === wanted && !running.has(known) ? known : randomId()
    running.add(key)
    unanswered.keep(`${key} ${wanted}`)
    const forget = () => void (unanswered.read().startsWith(key) && unanswered.keep(''))
    operation.setContext(({ headers }) => ({ headers: { ...headers, 'Idempotency-Key': key } }))
    return forward(operation).pipe(
      tap({
        next: forget,
        error: (error) => void (CombinedGraphQLErrors.is(error) && forget()),
        finalize: () => void running.delete(key),
      }),
    )
  })
}
