import { ApolloLink } from '@apollo/client'
import { defer, switchMap } from 'rxjs'

/** Sends subscriptions over a web socket, whose code is loaded with the first subscription. */
export const subscriptionLink = new ApolloLink((operation) =>
  defer(() => import('./socketLink')).pipe(switchMap(({ socketLink }) => socketLink.request(operation))),
)
