import { ApolloLink } from '@apollo/client'
import { isMarked } from 'qv-core/graphql/document'
import { of, switchMap, tap } from 'rxjs'

/**
 * An answer that was on its way while something was changed may not know of it, and would undo it on screen: the question
 * is asked again. For what a page tells in passing nobody waits a second time.
 */
export function createStaleResultLink() {
  let changes = 0
  return new ApolloLink((operation, forward) => {
    const { operationType, query } = operation
    if (operationType === 'mutation' && !isMarked(query, 'background')) return forward(operation).pipe(tap(() => void changes++))
    if (operationType !== 'query') return forward(operation)
    const ask = (): ReturnType<typeof forward> => {
      const known = changes
      return forward(operation).pipe(switchMap((answer) => (known === changes ? of(answer) : ask())))
    }
    return ask()
  })
}
