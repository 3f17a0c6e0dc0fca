import { ApolloLink } from '@apollo/client'
import { tap } from 'rxjs'

/**
 * Who saves a text that somebody else has changed meanwhile is refused, and reads what stands there now. When he saves again
 * he has seen it: then his own takes its place.
 */
export function createSeenTextsLink() {
  let seen: unknown
  return new ApolloLink((operation, forward) => {
    if (operation.variables.before) operation.variables = { ...operation.variables, seen }
    return forward(operation).pipe(
      tap(({ errors }) => {
        seen = errors?.[0]?.extensions?.texts ?? seen
      }),
    )
  })
}
