import { publish } from '../events'
import { setStanding } from '../group/standing'
import { groups, memberships, pair } from '../records'
import { newId } from '../store/collection'
import { type OrderRecord, orders, tickets } from './order'
import { customers, merchants, paymentIntents, subscriptions } from './paymentRecords'
import { ownsMembership } from './sale'

/** Who has bought his way in is a member; an administrator stays one. */
export function admit(groupId: string, user: string) {
  const group = groups.get(groupId)
  const standing = memberships.get(pair(groupId, user))?.standing
  if (group && standing !== 'admin' && standing !== 'member') setStanding(group, user, 'member')
}

function fulfil({ _id: order, user, group, purchaseRequests, subscription }: OrderRecord) {
  if (!subscription)
    for (const { product, quantity } of purchaseRequests)
      for (let unit = 0; unit < quantity; unit++)
        tickets.insert({ order, product, group, owner: user, purchaser: user, transferToken: newId() })
  admit(group, user)
}

/** An order follows its payment. */
paymentIntents.watch((payment) => {
  const order = payment && orders.first({ paymentIntent: payment._id })
  if (!order || order.status === payment.status) return
  const paid = orders.update(order._id, { status: payment.status, updated: Date.now() })
  if (paid.status === 'succeeded') fulfil(paid)
  publish('orderUpdated', { orderId: order._id })
})

/** Who no longer pays leaves. */
subscriptions.watch((subscription, before) => {
  if (subscription?.status !== 'canceled' || before?.status === 'canceled') return
  const user = customers.get(subscription.customer)?.user
  const group = groups.get(merchants.get(subscription.account)?.group)
  if (!user || !group || ownsMembership(user, group._id)) return
  if (memberships.get(pair(group._id, user))?.standing === 'member') setStanding(group, user, undefined)
})
