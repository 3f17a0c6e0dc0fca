import { ApolloLink } from '@apollo/client'
import { isMarked } from 'qv-core/graphql/document'
import { of, switchMap, tap } from 'rxjs'

/**
 * Repeats a query when a mutation finished while it was running: its result may lack the change and would revert it on screen. Mutations
 * marked as background work don't count.
 */
export function createStaleResultLink() {
  let changes = 0
  return new ApolloLink((operation, forward) => {
    const { operationType, query } = operation
    if (operationType === 'mutation' && !isMarked(query, 'background')) return forward(operation).pipe(tap(() => void changes++))
    if (operationType !== 'query') return forward(operation)
    const send = (): ReturnType<typeof forward> => {
      const changesBefore = changes
      return forward(operation).pipe(switchMap((result) => (changes === changesBefore ? of(result) : send())))
    }
    return send()
  })
}
