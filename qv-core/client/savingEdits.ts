import { type ApolloLink, CombinedGraphQLErrors, type OperationVariables } from '@apollo/client'
import { textsOf } from 'qv-core/rules/changes'
import { piecesOf } from 'qv-core/rules/changesOfSentences'
import { from, mergeMap, type Observable, of, tap } from 'rxjs'

/** A paragraph that somebody has changed, and others meanwhile as well. */
export interface Dispute {
  mine: string
  theirs: string
}

/** Gives of each paragraph the version that may go, or nothing when the person goes on writing. */
export type AskAboutTexts = (message: string, disputes: readonly Dispute[]) => Promise<string[] | undefined>

/** More wouldn't be taken. */
const MOST_SEEN = 300

const written = ({ before: _, ...changes }: OperationVariables) => [...textsOf(changes).values()].flatMap(piecesOf)

/**
 * Saves changes of a record that say what it was before. Where others have changed the same paragraph, the person is asked.
 * When an answer was lost, the changes may be stored all the same: what was written anew since takes their place.
 */
export function createEditSaver(ask: AskAboutTexts): ApolloLink.RequestHandler {
  let unanswered: string[] = []
  return (operation, forward) => {
    const { variables } = operation
    const present = new Set(written(variables))

    function save(seen: string[]): Observable<ApolloLink.Result> {
      operation.variables = { ...variables, seen: seen.slice(-MOST_SEEN) }
      return forward(operation).pipe(
        mergeMap((result) => {
          const [refusal] = result.errors ?? []
          const disputes = refusal?.extensions?.disputes as Dispute[] | undefined
          if (!disputes) return of(result)
          return from(ask(refusal!.message, disputes)).pipe(mergeMap((gone) => (gone ? save([...seen, ...gone]) : of(result))))
        }),
      )
    }
    return save(unanswered.filter((text) => !present.has(text))).pipe(
      tap({
        next({ errors }) {
          if (!errors) unanswered = []
        },
        error(error) {
          if (!CombinedGraphQLErrors.is(error)) unanswered = [...new Set([...unanswered, ...present])]
        },
      }),
    )
  }
}
