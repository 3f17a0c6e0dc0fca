import type { Viewer } from '../permissions'
import { whySalesAreOff } from '../settings'
import type { GroupRecord } from '../store/records'
import { orders, tickets } from './order'
import { isActive, merchantOf, RUNNING_STATUSES, type SubscriptionRecord, subscriptions } from './paymentRecords'
import { productsOf } from './product'

/** What a group sells, and what the viewer has bought of it. */
export interface SaleStatus {
  hasProducts: boolean
  /** There are products and a merchant account. Stays true while payments are paused, so that nobody gets in for free meanwhile. */
  isSelling: boolean
  /** The viewer has paid, or doesn't have to. An event has to be paid for as soon as it has tickets, even before their sale begins. */
  isPaidFor: boolean
  canPayNow: boolean
  /** The viewer has a ticket or a running subscription. */
  hasPurchase: boolean
  /** The viewer's subscription is cancelled and will end. */
  isEnding: boolean
}

export function runningSubscription(user: string, group: string): SubscriptionRecord | undefined {
  return orders
    .list({ user, group, status: 'succeeded' }, { order: '-created' })
    .map(({ subscription }) => subscriptions.get(subscription))
    .find((subscription) => subscription && RUNNING_STATUSES.includes(subscription.status))
}

const hasTicket = (owner: string, group: string) => tickets.first({ owner, group }) !== undefined

export function saleStatusOf(viewer: Viewer, group: GroupRecord): SaleStatus {
  const hasProducts = productsOf(group).length > 0
  const merchant = merchantOf(group._id)
  const subscription = viewer && runningSubscription(viewer._id, group._id)
  const isSelling = hasProducts && merchant?.details_submitted === true
  const hasPurchase = viewer !== undefined && (subscription !== undefined || hasTicket(viewer._id, group._id))
  return {
    hasProducts,
    isSelling,
    canPayNow: !whySalesAreOff() && merchant !== undefined && isActive(merchant),
    isPaidFor: hasPurchase || !(group.subtype === 'event' ? hasProducts : isSelling),
    hasPurchase,
    isEnding: subscription?.cancel_at_period_end === true,
  }
}
