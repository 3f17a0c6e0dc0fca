import { ApolloLink } from '@apollo/client'
import type { ErrorCode } from 'qv-core/rules/errorCodes'
import { from, mergeMap, type Observable, of } from 'rxjs'

/** Receives a sentence about the change. */
type Ask = (change: string) => Promise<string | undefined>

let askUser: Ask | undefined

/** Sets the function that checks the user's identity. It returns the server's proof, or undefined if the user cancels. */
export function setIdentityCheck(ask: Ask) {
  askUser = ask
  return () => {
    askUser = undefined
  }
}

const NEEDED: ErrorCode = 'IDENTITY_NEEDED'

/**
 * Before the server changes how a user logs in, it requires their password, if they have one. This link asks for it, and sends the
 * mutation again. The proof isn't kept for the next change, not even if this one fails: somebody else may come to the device a minute later.
 */
export const identityLink = new ApolloLink((operation, forward) => {
  const send = (): Observable<ApolloLink.Result> =>
    forward(operation).pipe(
      mergeMap((result) => {
        const [error] = result.errors ?? []
        if (error?.extensions?.code !== NEEDED || !askUser) return of(result)
        return from(askUser(error.message)).pipe(
          mergeMap((proof) => {
            if (!proof) return of(result)
            operation.setContext(({ headers }) => ({ headers: { ...headers, 'Identity-Proof': proof } }))
            return send()
          }),
        )
      }),
    )
  return send()
})
