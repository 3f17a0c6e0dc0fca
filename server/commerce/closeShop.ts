import { logError } from '../log'
import { type GroupRecord, groups, users } from '../records'
import { standingIn } from '../rights'
import { orders } from './order'
import { merchantOf, RUNNING, subscriptions } from './paymentRecords'
import { payments } from './payments'
import { products } from './product'

/** Nobody pays on for a group that is deleted. Who has bought something there still knows where. */
export function closeShop(group: GroupRecord) {
  for (const { _id } of products.list({ group: group._id }))
    products.update(_id, { isWithdrawn: true, formerSeller: group.profile.full_name ?? '' })
  const merchant = merchantOf(group._id)
  const running = merchant ? subscriptions.list({ account: merchant._id, status: RUNNING }) : []
  for (const subscription of running)
    payments.endWithPeriod(subscription, true).catch((error) => logError('The end of a subscription', error))
}

/** Who still pays though he has left, can no longer log in, or the group is deleted: the service didn't answer when it was told. */
export function endForgottenSubscriptions() {
  for (const subscription of subscriptions.list({ status: RUNNING })) {
    const order = orders.first({ subscription: subscription._id, status: 'succeeded' })
    if (!order || subscription.cancel_at_period_end) continue
    const [user, group] = [users.get(order.user), groups.get(order.group)]
    const standing = group && standingIn(user, group)
    if (user?.accountStatus === 'inactive' || (standing !== 'admin' && standing !== 'member'))
      payments.endWithPeriod(subscription, true).catch((error) => logError('The end of a subscription', error))
  }
}

/** Whoever has left a group, or can no longer log in, pays for no further month: of one group, or of all. */
export function endSubscriptions(user: string, group?: string) {
  for (const order of orders.list({ user, group, status: 'succeeded' })) {
    const subscription = subscriptions.get(order.subscription)
    if (subscription && RUNNING.includes(subscription.status))
      payments.endWithPeriod(subscription, true).catch((error) => logError('The end of a subscription', error))
  }
}
