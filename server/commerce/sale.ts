import type { GroupRecord } from '../records'
import type { Viewer } from '../rights'
import { whyNothingIsSold } from '../settings'
import { orders, tickets } from './order'
import { isActive, merchantOf, RUNNING, type SubscriptionRecord, subscriptions } from './paymentRecords'
import { productsOf } from './product'

/** What a group sells, and what the viewer has of it. */
export interface Sale {
  hasProducts: boolean
  /** There are products, and a merchant account. Who can take no money for a while doesn't let everybody in for nothing. */
  sells: boolean
  /** Somebody can pay now. */
  takesMoney: boolean
  /** The viewer holds a ticket or a running subscription. */
  owns: boolean
  /** His subscription is cancelled and runs out. */
  ends: boolean
}

export function runningSubscription(user: string, group: string): SubscriptionRecord | undefined {
  return orders
    .list({ user, group, status: 'succeeded' }, { order: '-created' })
    .map(({ subscription }) => subscriptions.get(subscription))
    .find((subscription) => subscription && RUNNING.includes(subscription.status))
}

const holdsTicket = (owner: string, group: string) => tickets.first({ owner, group }) !== undefined

export function saleOf(viewer: Viewer, group: GroupRecord): Sale {
  const hasProducts = productsOf(group).length > 0
  const merchant = merchantOf(group._id)
  const subscription = viewer && runningSubscription(viewer._id, group._id)
  return {
    hasProducts,
    sells: hasProducts && merchant?.details_submitted === true,
    takesMoney: !whyNothingIsSold() && merchant !== undefined && isActive(merchant),
    owns: viewer !== undefined && (subscription !== undefined || holdsTicket(viewer._id, group._id)),
    ends: subscription?.cancel_at_period_end === true,
  }
}
