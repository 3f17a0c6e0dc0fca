import { logError } from '../log'
import { standingIn } from '../permissions'
import { transaction } from '../store/database'
import { type GroupRecord, groups, users } from '../store/records'
import { notifyOfEndedSubscription } from './buyerEmails'
import { orders } from './order'
import { merchantOf, merchants, RUNNING_STATUSES, subscriptions } from './paymentRecords'
import { payments } from './payments'
import { products, productsOf } from './product'

/**
 * Ends the subscriptions of a group that is about to be deleted, and tells the subscribers. Its products are kept for the buyers' order
 * history, with the seller's name.
 */
export function closeShop(group: GroupRecord) {
  for (const { _id } of products.list({ group: group._id }))
    products.update(_id, { isWithdrawn: true, formerSeller: group.profile.full_name ?? '' })
  const merchant = merchantOf(group._id)
  for (const subscription of merchant ? subscriptions.list({ account: merchant._id, status: RUNNING_STATUSES }) : []) {
    payments.setCancelAtPeriodEnd(subscription, true).catch((error) => logError('Ending a subscription', error))
    notifyOfEndedSubscription(subscription, 'deleted')
  }
}

const DAY = 24 * 60 * 60

/**
 * Subscribers of a group that has become free aren't charged again. Their subscription is only ended on the last day of the month that they
 * have paid, because an admin may withdraw the group's product shortly before adding its replacement.
 */
export function endSubscriptionsOfFreeGroups() {
  for (const subscription of subscriptions.list({ status: RUNNING_STATUSES })) {
    const group = groups.get(merchants.get(subscription.account)?.group)
    const isLastDay = subscription.current_period_end - DAY < Date.now() / 1000
    if (!group || productsOf(group).length > 0 || !isLastDay || subscription.cancel_at_period_end) continue
    payments
      .setCancelAtPeriodEnd(subscription, true)
      .then(() => transaction(() => notifyOfEndedSubscription(subscription, 'free')))
      .catch((error) => logError('Ending a subscription', error))
  }
}

/**
 * Ends the subscriptions of people who have left the group or been deactivated, and subscriptions to deleted groups. Usually this has
 * already happened, but the payment service may not have responded.
 */
export function cancelOrphanedSubscriptions() {
  for (const subscription of subscriptions.list({ status: RUNNING_STATUSES })) {
    const order = orders.first({ subscription: subscription._id, status: 'succeeded' })
    if (!order || subscription.cancel_at_period_end) continue
    const [user, group] = [users.get(order.user), groups.get(order.group)]
    const standing = group && standingIn(user, group)
    if (user?.accountStatus === 'inactive' || (standing !== 'admin' && standing !== 'member'))
      payments.setCancelAtPeriodEnd(subscription, true).catch((error) => logError('Ending a subscription', error))
  }
}

/** Ends a person's subscriptions after the current month, for one group or for all. */
export function cancelSubscriptions(user: string, group?: string) {
  for (const order of orders.list({ user, group, status: 'succeeded' })) {
    const subscription = subscriptions.get(order.subscription)
    if (subscription && RUNNING_STATUSES.includes(subscription.status))
      payments.setCancelAtPeriodEnd(subscription, true).catch((error) => logError('Ending a subscription', error))
  }
}
