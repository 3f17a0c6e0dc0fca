import type { GetUserOrdersForGroupQuery } from 'qv-core/graphql/user/generated/queries'
import { formatDate } from 'qv-core/utilities/formatDate'

export type MembershipOrder = NonNullable<GetUserOrdersForGroupQuery['getOrdersForUserForGroup']>[number]
type SubscriptionState = {
  subscription?: { status?: string | null; current_period_end?: number | null } | null
  subscriptionUpcomingInvoice?: { period_end?: number | null } | null
}

const GOOD = 'var(--success)'
const BAD = 'var(--danger)'
const LABELS: Record<string, { label: string; color: string }> = {
  active: { label: 'Active Subscription', color: GOOD },
  trialing: { label: 'Trial Subscription', color: GOOD },
  canceled: { label: 'Subscription Canceled', color: BAD },
  past_due: { label: 'Subscription payment is past due', color: BAD },
  unpaid: { label: 'Subscription payment is due', color: BAD },
}

export const getSubscriptionStatusLabel = (status: string | null | undefined) => LABELS[status ?? ''] ?? { label: '', color: '' }

const formatDay = (seconds: number | null | undefined, pattern: string) => formatDate((seconds ?? 0) * 1000, pattern)

export const findMembershipOrder = <Order extends SubscriptionState>(orders: readonly Order[] | null | undefined) =>
  orders?.find(({ subscription }) => ['active', 'trialing', 'past_due'].includes(subscription?.status ?? ''))

/** A cancelled subscription stays active until the end of the paid period, without another invoice. */
const isEnding = ({ subscription, subscriptionUpcomingInvoice }: SubscriptionState) =>
  subscription?.status === 'active' && !subscriptionUpcomingInvoice?.period_end

const lastDay = ({ subscription }: SubscriptionState) => formatDay(subscription?.current_period_end, 'MMMM D')

export function getSubscriptionHeading(order: SubscriptionState) {
  const { label, color } = getSubscriptionStatusLabel(order.subscription?.status)
  return { label: isEnding(order) ? `${label} Cancels ${lastDay(order)}` : label, color }
}

/** When the next payment is due, or when the subscription ends. No payment is due while the group sells nothing. */
export function describeNextDate(order: SubscriptionState, isGroupFree = false): string {
  const next = order.subscriptionUpcomingInvoice?.period_end
  if (isEnding(order)) return `Subscription cancelled, ends ${lastDay(order)}`
  return next && !isGroupFree ? `Next invoice on ${formatDay(next, 'MMMM D, YYYY')}` : ''
}

/** The action that is available for a subscription in its current state. */
export function getSubscriptionAction(order: SubscriptionState): 'cancel' | 'reactivate' | 'renew' | undefined {
  const { status } = order.subscription ?? {}
  if (status === 'past_due' || status === 'unpaid') return 'renew'
  if (status === 'active') return isEnding(order) ? 'reactivate' : 'cancel'
  return undefined
}
