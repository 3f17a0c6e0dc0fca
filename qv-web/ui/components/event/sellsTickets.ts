import { GroupAction } from 'qv-core/graphql/generated/schemaTypes'
import type { GroupEventFragment, GroupSalesFragment } from 'qv-core/graphql/user/generated/fragments'

type EventGroup = Pick<GroupEventFragment, 'products' | 'currentUserIsAdmin' | 'groupActionsAllowed'> &
  Partial<Pick<GroupSalesFragment, 'paymentSettings'>>

const BUYING: readonly string[] = [GroupAction.PurchaseAccess, GroupAction.LoggedOutPurchaseAccess]

/** Whether the merchant account is complete, so that payments can be received. */
export function isMerchantReady({ paymentSettings }: Pick<EventGroup, 'paymentSettings'>): boolean {
  const { charges_enabled, details_submitted, payouts_enabled } = paymentSettings?.stripeAccount ?? {}
  return Boolean(charges_enabled && details_submitted && payouts_enabled)
}

/** Whether the viewer sees prices. Admins see them once the merchant account is complete, everybody else if they may buy. */
export function sellsTicketsTo(group: EventGroup): boolean {
  const { products, currentUserIsAdmin, groupActionsAllowed } = group
  if (!products?.length) return false
  if (!currentUserIsAdmin) return groupActionsAllowed?.some((action) => BUYING.includes(action)) ?? false
  return isMerchantReady(group)
}
