import { type ApolloLink, CombinedGraphQLErrors, type OperationVariables } from '@apollo/client'
import { textsOf } from 'qv-core/rules/merge/mergeRecords'
import { from, mergeMap, type Observable, of, tap } from 'rxjs'

/** A paragraph that both the user and somebody else have changed. */
export interface EditConflict {
  mine: string
  theirs: string
}

/** Resolves to the version of each paragraph that may be discarded, or undefined when the user continues editing. */
export type ResolveConflicts = (message: string, conflicts: readonly EditConflict[]) => Promise<string[] | undefined>

/** The server accepts at most this many texts in `seen`. */
const MAX_SEEN = 300

const textsIn = ({ before: _, ...changes }: OperationVariables) => [...textsOf(changes).values()]

/**
 * Saves edits of records. Each contains the former values (`before`), so that the server can merge it with the changes of others. If they
 * changed the same paragraph, the user is asked to resolve the conflict.
 *
 * When a response was lost, the edit may have been stored anyway. The next save then names the unconfirmed texts, so that the server
 * replaces them instead of reporting a conflict.
 */
export function createEditSaver(resolveConflicts: ResolveConflicts): ApolloLink.RequestHandler {
  let unconfirmed: string[] = []
  return (operation, forward) => {
    const { variables } = operation
    const current = new Set(textsIn(variables))

    function save(seen: string[]): Observable<ApolloLink.Result> {
      operation.variables = { ...variables, seen: seen.slice(-MAX_SEEN) }
      return forward(operation).pipe(
        mergeMap((result) => {
          const [error] = result.errors ?? []
          const conflicts = error?.extensions?.disputes as EditConflict[] | undefined
          if (!conflicts) return of(result)
          return from(resolveConflicts(error!.message, conflicts)).pipe(
            mergeMap((discarded) => (discarded ? save([...seen, ...discarded]) : of(result))),
          )
        }),
      )
    }
    return save(unconfirmed.filter((text) => !current.has(text))).pipe(
      tap({
        next({ errors }) {
          if (!errors) unconfirmed = []
        },
        error(error) {
          if (!CombinedGraphQLErrors.is(error)) unconfirmed = [...new Set([...unconfirmed, ...current])]
        },
      }),
    )
  }
}
