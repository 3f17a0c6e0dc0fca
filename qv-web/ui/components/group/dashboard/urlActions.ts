import { GroupAction } from 'qv-core/graphql/generated/schemaTypes'
import type { Group } from '../group'

export type UrlAction = 'notifyPanel' | 'noPermission' | 'merchantAccount' | 'merchantAccountFailed' | 'tickets' | 'subscription'

/** What the URL's parameters open on the group's page, in this order. Emails, notifications and the payment service link to them. */
export function getUrlActions(query: URLSearchParams, group: Group): UrlAction[] {
  const isAdmin = group.currentUserIsAdmin
  const hasBought = group.groupActionsAllowed?.includes(GroupAction.ViewPurchasedProducts)
  const actions: (UrlAction | '' | false | null | undefined)[] = [
    query.get('showNotifyPanel') && isAdmin && group.parentGroup && 'notifyPanel',
    query.get('showNonMemberModal') && 'noPermission',
    isAdmin && (query.get('success') ? 'merchantAccount' : query.get('refresh') && 'merchantAccountFailed'),
    hasBought &&
      (query.get('showTickets') && (query.get('orderId') || !query.get('showSubscription'))
        ? 'tickets'
        : query.get('showSubscription') && 'subscription'),
  ]
  return actions.filter((action) => action) as UrlAction[]
}
