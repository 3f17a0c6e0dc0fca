import type { Viewer } from '../permissions'
import { whySalesAreOff } from '../settings'
import type { GroupRecord } from '../store/records'
import { orders, tickets } from './order'
import { isActive, merchantOf, RUNNING_STATUSES, type SubscriptionRecord, subscriptions } from './paymentRecords'
import { productsOf } from './product'

/** What a group sells, and what the viewer has of it. */
export interface SaleStatus {
  hasProducts: boolean
  /** There are products, and a merchant account. Who can take no money for a while doesn't let everybody in for nothing. */
  isSelling: boolean
  /** Nothing has to be bought to come in, or the viewer has it. Tickets count from the moment they are written, before anybody can buy them. */
  isPaidFor: boolean
  /** Somebody can pay now. */
  canPayNow: boolean
  /** The viewer holds a ticket or a running subscription. */
  hasPurchase: boolean
  /** His subscription is cancelled and runs out. */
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
