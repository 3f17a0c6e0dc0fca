import { ApolloLink } from '@apollo/client'
import type { ErrorCode } from 'qv-core/rules/errorCodes'
import { from, mergeMap, type Observable, of } from 'rxjs'

let confirmIdentity: (() => Promise<boolean>) | undefined

/** Sets the function that asks for the user's password. It resolves to false if the user cancels. */
export function setIdentityCheck(ask: () => Promise<boolean>) {
  confirmIdentity = ask
  return () => {
    confirmIdentity = undefined
  }
}

const NEEDED: ErrorCode = 'IDENTITY_NEEDED'

/** Before the server changes how a user logs in, it requires their password. This link asks for it, and sends the mutation again. */
export const identityLink = new ApolloLink(
  (operation, forward): Observable<ApolloLink.Result> =>
    forward(operation).pipe(
      mergeMap((result) => {
        if (result.errors?.[0]?.extensions?.code !== NEEDED || !confirmIdentity) return of(result)
        return from(confirmIdentity()).pipe(mergeMap((isConfirmed) => (isConfirmed ? forward(operation) : of(result))))
      }),
    ),
)
