import { ApolloLink } from '@apollo/client'
import { defer, switchMap } from 'rxjs'

/** Subscriptions go over a socket, which is loaded with the first of them. */
export const subscriptionLink = new ApolloLink((operation) =>
  defer(() => import('./socketLink')).pipe(switchMap(({ socketLink }) => socketLink.request(operation))),
)
