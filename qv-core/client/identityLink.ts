import { ApolloLink } from '@apollo/client'
import type { ErrorCode } from 'qv-core/rules/errorCodes'
import { from, mergeMap, type Observable, of } from 'rxjs'

/** Receives a sentence about the change. */
type Ask = (change: string) => Promise<string | undefined>

let askUser: Ask | undefined
let proof: string | undefined

/** Sets the function that checks the user's identity. It returns the server's proof, or undefined if the user cancels. */
export function setIdentityCheck(ask: Ask) {
  askUser = ask
  return () => {
    askUser = undefined
  }
}

const NEEDED: ErrorCode = 'IDENTITY_NEEDED'

/**
 * Before the server changes how a user logs in, it requires their password or a code sent by SMS. This link asks for it, and sends the
 * mutation again.
 */
export const identityLink = new ApolloLink((operation, forward) => {
  function send(): Observable<ApolloLink.Result> {
    if (proof) operation.setContext(({ headers }) => ({ headers: { ...headers, 'Identity-Proof': proof } }))
    return forward(operation).pipe(
      mergeMap((result) => {
        const [error] = result.errors ?? []
        if (error?.extensions?.code !== NEEDED || !askUser) return of(result)
        return from(askUser(error.message)).pipe(
          mergeMap((newProof) => {
            proof = newProof
            return proof ? send() : of(result)
          }),
        )
      }),
    )
  }
  return send()
})
