import { logError } from '../log'
import { standingIn } from '../permissions'
import { transaction } from '../store/database'
import { type GroupRecord, groups, users } from '../store/records'
import { notifyOfFreeGroup } from './buyerEmails'
import { orders } from './order'
import { merchantOf, RUNNING_STATUSES, subscriptions } from './paymentRecords'
import { payments } from './payments'
import { products, productsOf } from './product'

const runningSubscriptionsOf = (group: GroupRecord) => {
  const merchant = merchantOf(group._id)
  return merchant ? subscriptions.list({ account: merchant._id, status: RUNNING_STATUSES }) : []
}

/** Ends the subscriptions of a deleted group. Its products are kept for the buyers' order history, with the seller's name. */
export function closeShop(group: GroupRecord) {
  for (const { _id } of products.list({ group: group._id }))
    products.update(_id, { isWithdrawn: true, formerSeller: group.profile.full_name ?? '' })
  for (const subscription of runningSubscriptionsOf(group))
    payments.endWithPeriod(subscription, true).catch((error) => logError('The end of a subscription', error))
}

/** Subscribers of a group that has become free aren't charged again. They are told once the payment service has confirmed that. */
export function endSubscriptionsIfFree(group: GroupRecord) {
  if (productsOf(group).length > 0) return
  for (const subscription of runningSubscriptionsOf(group).filter((each) => !each.cancel_at_period_end))
    payments
      .endWithPeriod(subscription, true)
      .then(() => transaction(() => notifyOfFreeGroup(subscription)))
      .catch((error) => logError('The end of a subscription', error))
}

/** Ends subscriptions of people who left, were deactivated or whose group was deleted, if the payment service didn't respond then. */
export function cancelOrphanedSubscriptions() {
  for (const subscription of subscriptions.list({ status: RUNNING_STATUSES })) {
    const order = orders.first({ subscription: subscription._id, status: 'succeeded' })
    if (!order || subscription.cancel_at_period_end) continue
    const [user, group] = [users.get(order.user), groups.get(order.group)]
    const standing = group && standingIn(user, group)
    if (user?.accountStatus === 'inactive' || (standing !== 'admin' && standing !== 'member'))
      payments.endWithPeriod(subscription, true).catch((error) => logError('The end of a subscription', error))
  }
}

/** Ends a person's subscriptions after the current month, for one group or for all. */
export function cancelSubscriptions(user: string, group?: string) {
  for (const order of orders.list({ user, group, status: 'succeeded' })) {
    const subscription = subscriptions.get(order.subscription)
    if (subscription && RUNNING_STATUSES.includes(subscription.status))
      payments.endWithPeriod(subscription, true).catch((error) => logError('The end of a subscription', error))
  }
}
