import { logError } from '../log'
import type { GroupRecord } from '../records'
import { orders } from './order'
import { merchantOf, RUNNING, subscriptions } from './paymentRecords'
import { payments } from './payments'
import { products, productsOf } from './product'

/** Nobody pays on for a group that is deleted. */
export function closeShop(group: GroupRecord) {
  for (const { _id } of productsOf(group)) products.update(_id, { isWithdrawn: true })
  const merchant = merchantOf(group._id)
  const running = merchant ? subscriptions.list({ account: merchant._id, status: RUNNING }) : []
  for (const subscription of running)
    payments.endWithPeriod(subscription, true).catch((error) => logError('The end of a subscription', error))
}

/** Whoever has left a group, or can no longer log in, pays for no further month: of one group, or of all. */
export function endSubscriptions(user: string, group?: string) {
  for (const order of orders.list({ user, group, status: 'succeeded' })) {
    const subscription = subscriptions.get(order.subscription)
    if (subscription && RUNNING.includes(subscription.status))
      payments.endWithPeriod(subscription, true).catch((error) => logError('The end of a subscription', error))
  }
}
