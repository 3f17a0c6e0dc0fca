import { type ApolloLink, CombinedGraphQLErrors, type OperationVariables } from '@apollo/client'
import { textsOf } from 'qv-core/rules/merge/mergeRecords'
import { piecesOf } from 'qv-core/rules/merge/sentences'
import { from, mergeMap, type Observable, of, tap } from 'rxjs'

/** A paragraph that somebody has changed, and others meanwhile as well. */
export interface EditConflict {
  mine: string
  theirs: string
}

/** Gives of each paragraph the version that may go, or nothing when the person goes on writing. */
export type ResolveConflicts = (message: string, conflicts: readonly EditConflict[]) => Promise<string[] | undefined>

/** More wouldn't be taken. */
const MAX_SEEN = 300

const writtenTexts = ({ before: _, ...changes }: OperationVariables) => [...textsOf(changes).values()].flatMap(piecesOf)

/**
 * Saves changes of a record that say what it was before. Where others have changed the same paragraph, the person is asked.
 * When an answer was lost, the changes may be stored all the same: what was written anew since takes their place.
 */
export function createEditSaver(resolveConflicts: ResolveConflicts): ApolloLink.RequestHandler {
  let unconfirmed: string[] = []
  return (operation, forward) => {
    const { variables } = operation
    const present = new Set(writtenTexts(variables))

    function save(seen: string[]): Observable<ApolloLink.Result> {
      operation.variables = { ...variables, seen: seen.slice(-MAX_SEEN) }
      return forward(operation).pipe(
        mergeMap((result) => {
          const [error] = result.errors ?? []
          const conflicts = error?.extensions?.disputes as EditConflict[] | undefined
          if (!conflicts) return of(result)
          return from(resolveConflicts(error!.message, conflicts)).pipe(mergeMap((gone) => (gone ? save([...seen, ...gone]) : of(result))))
        }),
      )
    }
    return save(unconfirmed.filter((text) => !present.has(text))).pipe(
      tap({
        next({ errors }) {
          if (!errors) unconfirmed = []
        },
        error(error) {
          if (!CombinedGraphQLErrors.is(error)) unconfirmed = [...new Set([...unconfirmed, ...present])]
        },
      }),
    )
  }
}
