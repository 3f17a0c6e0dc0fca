import { transaction } from '../store/database'
import { endSubscriptionsOfFreeGroups } from './closeShop'
import { customers, invoices, merchants, paymentCards, paymentIntents, type SubscriptionRecord, subscriptions } from './paymentRecords'
import { createInvoice, createPaymentIntent, monthAfter, nowInSeconds, payWithCard } from './simulatedBilling'

function endSubscription({ _id, status }: SubscriptionRecord) {
  for (const invoice of invoices.list({ subscription: _id }).filter((each) => each.status === 'open')) {
    invoices.update(invoice._id, { status: 'void' })
    paymentIntents.update(invoice.payment_intent, { status: 'canceled' })
  }
  subscriptions.update(_id, { status: status === 'incomplete' ? 'incomplete_expired' : 'canceled' })
}

function renew(before: SubscriptionRecord) {
  const subscription = subscriptions.update(before._id, {
    current_period_start: before.current_period_end,
    current_period_end: monthAfter(before.current_period_end),
  })
  const customer = customers.get(subscription.customer)!
  const card = paymentCards.get(customer.default_source)
  const paymentIntent = createPaymentIntent({ ...subscription, merchant: merchants.get(subscription.account)!, customer })
  createInvoice(subscription, paymentIntent, before.current_period_start)
  if (card && !card.isDeclined) payWithCard(paymentIntent, card)
  else subscriptions.update(subscription._id, { status: 'past_due' })
}

/** Renews due subscriptions, and ends those that were cancelled or have been unpaid for a month. */
function processDueSubscriptions() {
  endSubscriptionsOfFreeGroups()
  const now = nowInSeconds()
  const due = () => subscriptions.select(`WHERE ends <= ? AND status IN ('active', 'past_due', 'incomplete')`, [now])
  for (let list = due(); list.length > 0; list = due())
    transaction(() => {
      for (const subscription of list)
        if (subscription.status === 'active' && !subscription.cancel_at_period_end) renew(subscription)
        else endSubscription(subscription)
    })
}

/** Moves the subscription into the past, so that its month ends now. */
export function skipToMonthEnd({ _id, created, current_period_start, current_period_end }: SubscriptionRecord) {
  const secondsLeft = current_period_end - nowInSeconds()
  transaction(() => {
    for (const invoice of invoices.list({ subscription: _id }))
      invoices.update(invoice._id, { period_start: invoice.period_start - secondsLeft, period_end: invoice.period_end - secondsLeft })
    subscriptions.update(_id, {
      created: created - secondsLeft,
      current_period_start: current_period_start - secondsLeft,
      current_period_end: current_period_end - secondsLeft,
    })
    processDueSubscriptions()
  })
}

const HOUR = 60 * 60 * 1000

export function startRenewals() {
  processDueSubscriptions()
  setInterval(processDueSubscriptions, HOUR).unref()
}
