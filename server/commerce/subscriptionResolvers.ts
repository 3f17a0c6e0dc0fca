import { type Resolvers, withoutTransaction } from '../api/context'
import { ensure } from '../errors'
import { isGroupMember } from '../permissions'
import { groups, type UserRecord } from '../store/records'
import { orders } from './order'
import {
  customerOf,
  type InvoiceRecord,
  invoices,
  paymentCards,
  paymentIntents,
  type SubscriptionRecord,
  subscriptions,
} from './paymentRecords'
import { payments } from './payments'

const invoicePage = (subscription: readonly string[]) => ({
  type: 'StripeInvoicePage',
  cursor: null,
  hasMore: false,
  results: invoices.list({ subscription }, { order: '-written' }),
})

/** The invoice for the next month, or null if the subscription ends or its last payment has failed. */
function upcomingInvoice(subscription: SubscriptionRecord | undefined): Partial<InvoiceRecord> | null {
  if (subscription?.status !== 'active' || subscription.cancel_at_period_end) return null
  const { _id, amount, currency, description, current_period_start, current_period_end } = subscription
  return {
    _id: `upcoming_${_id}`,
    subscription: _id,
    status: 'draft',
    total: amount,
    currency,
    description,
    period_start: current_period_start,
    period_end: current_period_end,
  }
}

function getOwnSubscription(user: UserRecord, id: string): SubscriptionRecord {
  const subscription = subscriptions.get(id)
  ensure(subscription && subscription.customer === customerOf(user._id)?._id, 'You have no such subscription.')
  return subscription
}

/** People who have left the group, or were removed from it, can only cancel: paying again wouldn't let them back in. */
function ensureStillMember(user: UserRecord, subscription: SubscriptionRecord) {
  const group = groups.get(orders.first({ subscription: subscription._id })?.group)
  ensure(group && isGroupMember(user, group), 'You are no longer a member of this group.')
}

export const subscriptionResolvers: Resolvers = {
  Query: {
    listInvoicesForUser(_, { input }, { viewer }) {
      // Leave out subscriptions that were never paid: these are abandoned checkouts.
      const paidOrders = viewer ? orders.list({ user: viewer._id, group: input?.groupId ?? undefined, status: 'succeeded' }) : []
      return invoicePage(paidOrders.flatMap(({ subscription }) => subscription ?? []))
    },
  },
  Mutation: {
    cancelSubscriptionForGroupAtPeriodEnd: withoutTransaction(async (_, { subscriptionId, cancelAtPeriodEnd }, { user }) => {
      const subscription = getOwnSubscription(user, subscriptionId)
      ensure(subscription.status === 'active', 'This subscription is not active.')
      if (!cancelAtPeriodEnd) ensureStillMember(user, subscription)
      return payments.setCancelAtPeriodEnd(subscription, cancelAtPeriodEnd)
    }),
    retryInvoice: withoutTransaction(async (_, { invoiceId, paymentMethodId }, { user }) => {
      const invoice = invoices.get(invoiceId)
      const subscription = getOwnSubscription(user, invoice?.subscription ?? '')
      ensure(invoice?.status === 'open', 'This invoice is no longer open.')
      ensureStillMember(user, subscription)
      const card = paymentCards.get(paymentMethodId)
      ensure(card && card.customer === subscription.customer, 'Please save a card first.')
      return payments.retryInvoice(invoice, card)
    }),
  },

  CustomerOrder: {
    subscription: ({ subscription }) => subscriptions.get(subscription),
    subscriptionInvoices: ({ subscription }) => subscription && invoicePage([subscription]),
    subscriptionUpcomingInvoice: ({ subscription }) => upcomingInvoice(subscriptions.get(subscription)),
  },
  StripeSubscription: { id: ({ _id }) => _id },
  StripeInvoice: {
    id: ({ _id }) => _id,
    payment_intent: ({ payment_intent }) => paymentIntents.get(payment_intent),
    subscription: ({ subscription }) => subscriptions.get(subscription),
  },
}
