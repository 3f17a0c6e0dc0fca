import { calculateOrderTotal } from 'qv-core/rules/money'
import { publish } from '../api/events'
import { hasEnded } from '../event/eventLists'
import { admit, setStanding } from '../group/standing'
import { logError } from '../log'
import { groupsAbove, isGroupMember, standingIn } from '../permissions'
import { newId } from '../store/collection'
import { groups, memberships, type UserRecord, users } from '../store/records'
import { sendPurchaseConfirmation, warnOfFailedPayment } from './buyerEmails'
import { type OrderRecord, orders, tickets } from './order'
import { customers, merchants, paymentIntents, subscriptions } from './paymentRecords'
import { payments } from './payments'
import { type ProductRecord, products } from './product'
import { saleStatusOf } from './saleStatus'

/** Makes the buyer or new owner of a ticket a member, unless they were removed from the group while the payment was processed. */
export function admitWithTicket(user: UserRecord | undefined, groupId: string) {
  const group = groups.get(groupId)
  if (group && user) admit(user, { ...group, openedBy: 'ticket' })
}

/** A buyer with two open tabs must not pay twice for what can only be bought once. */
function cancelDuplicateOrders({ user, group, subscription }: OrderRecord) {
  for (const other of orders.list({ user, group, status: 'requires_payment_method' })) {
    const isDuplicate = other.subscription ? subscription !== null : !other.mayRepeat
    if (isDuplicate)
      payments
        .cancel(paymentIntents.get(other.paymentIntent)!, 'duplicate')
        .catch((error) => logError('Cancelling a duplicate payment', error))
  }
}

function fulfil({ _id: order, user, group, purchaseRequests, subscription }: OrderRecord) {
  if (!subscription)
    for (const { product, quantity } of purchaseRequests)
      for (let unit = 0; unit < quantity; unit++)
        tickets.insert({ order, product, group, owner: user, purchaser: user, transferToken: newId() })
  admitWithTicket(users.get(user), group)
}

paymentIntents.watch((payment) => {
  const order = payment && orders.first({ paymentIntent: payment._id })
  if (!order || order.status === payment.status) return
  const paid = orders.update(order._id, { status: payment.status, updated: Date.now() })
  if (paid.status === 'succeeded') {
    fulfil(paid)
    cancelDuplicateOrders(paid)
    sendPurchaseConfirmation(paid)
  }
  publish('orderUpdated', { orderId: order._id })
})

/** The price of one unit with a discount code, or undefined if the product was withdrawn. */
const priceWith = ({ isWithdrawn, price, coupons }: ProductRecord, couponCode: string | null) =>
  isWithdrawn ? undefined : calculateOrderTotal(price, 1, coupons.find(({ code }) => code === couponCode)?.percentage)

function cancelOrder({ paymentIntent }: OrderRecord) {
  payments.cancel(paymentIntents.get(paymentIntent)!, 'abandoned').catch((error) => logError('Cancelling an order', error))
}

/** People who were removed from a group, or whose account was deactivated, must not pay any more. */
export const cancelOpenOrders = (user: string, group?: string) =>
  orders.list({ user, group, status: 'requires_payment_method' }).forEach(cancelOrder)

/** Unpaid orders are cancelled when their price changes or a product is withdrawn. */
products.watch((product, before) => {
  if (!product || !before) return
  for (const order of orders.list({ group: product.group, status: 'requires_payment_method' })) {
    const request = order.purchaseRequests.find((each) => each.product === product._id)
    if (request && priceWith(product, request.couponCode) !== priceWith(before, request.couponCode)) cancelOrder(order)
  }
})

/**
 * Members whose payment fails are warned first. When a subscription ends, the member leaves the group, unless the group has become free or
 * the member has another purchase.
 */
subscriptions.watch((subscription, before) => {
  if (subscription?.status === 'past_due' && before?.status === 'active') warnOfFailedPayment(subscription)
  if (subscription?.status !== 'canceled' || before?.status === 'canceled') return
  const user = users.get(customers.get(subscription.customer)?.user)
  const group = groups.get(merchants.get(subscription.account)?.group)
  if (!user || !group || saleStatusOf(user, group).isPaidFor) return
  if (standingIn(user, group) === 'member') setStanding(group, user._id, undefined)
  if (isGroupMember(user, group)) return
  // Since the purchase, the member could join the groups below. What they had joined earlier stays, and so do tickets and past events.
  const joined = memberships.list({ user: user._id, standing: 'member' }).filter(({ since }) => since >= subscription.created * 1000)
  for (const below of groups.getAll(joined.map((each) => each.group)))
    if (groupsAbove(below).some(({ _id }) => _id === group._id) && !saleStatusOf(user, below).hasPurchase && !hasEnded(below))
      setStanding(below, user._id, undefined)
})
