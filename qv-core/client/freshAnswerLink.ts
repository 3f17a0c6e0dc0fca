import { ApolloLink } from '@apollo/client'
import { of, switchMap, tap } from 'rxjs'

/** What a page tells by itself, most of it while it opens: for that nobody waits a second time. */
const IN_PASSING = [
  'LogUserEvent',
  'MarkCardsReadForLoggedInUser',
  'MarkNotificationsRead',
  'SyncPushToken',
  'UpdateHasUnreadDashboard',
  'UpdateHasUnreadMessages',
]

/**
 * An answer that was on its way while something was changed may not know of it, and would undo it on screen: the question
 * is asked again.
 */
export function createFreshAnswerLink() {
  let changes = 0
  return new ApolloLink((operation, forward) => {
    const { operationType, operationName = '' } = operation
    if (operationType === 'mutation' && !IN_PASSING.includes(operationName)) return forward(operation).pipe(tap(() => void changes++))
    if (operationType !== 'query') return forward(operation)
    const ask = (): ReturnType<typeof forward> => {
      const known = changes
      return forward(operation).pipe(switchMap((answer) => (known === changes ? of(answer) : ask())))
    }
    return ask()
  })
}
