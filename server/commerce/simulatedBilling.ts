import { PAYMENT_CLOSED } from 'qv-core/rules/money'
import { ensure } from '../errors'
import { newId } from '../store/collection'
import { transaction } from '../store/database'
import { users } from '../store/records'
import { timestamp } from '../store/timestamp'
import {
  type CustomerRecord,
  customers,
  invoices,
  type PaymentCardRecord,
  type PaymentIntentRecord,
  paymentCards,
  paymentIntents,
  type SubscriptionRecord,
  subscriptions,
} from './paymentRecords'
import type { Bill } from './payments'
import { readTypedCard } from './typedCard'

export const nowInSeconds = () => Math.floor(Date.now() / 1000)
export const newVendorId = (kind: string) => `${kind}_${newId()}`

export function monthAfter(time: number): number {
  const before = new Date(time * 1000)
  const after = new Date(before)
  after.setUTCMonth(before.getUTCMonth() + 1)
  // If the next month has no such day, use its last day.
  if (after.getUTCDate() !== before.getUTCDate()) after.setUTCDate(0)
  return after.getTime() / 1000
}

export function createPaymentIntent({ merchant, customer, amount, currency, description, expires_at }: Bill): PaymentIntentRecord {
  const _id = newVendorId('pi')
  return paymentIntents.insert({
    _id,
    account: merchant._id,
    customer: customer._id,
    amount,
    currency,
    description,
    receipt_email: customer.email ?? null,
    client_secret: newVendorId(`${_id}_secret`),
    payment_method: null,
    status: 'requires_payment_method',
    created: nowInSeconds(),
    expires_at,
    livemode: false,
  })
}

/**
 * Creates the invoice for the month that has just begun. As at the real service, `period_start` and `period_end` are the start and end of
 * the previous month, which began at `since`.
 */
export function createInvoice(subscription: SubscriptionRecord, paymentIntent: PaymentIntentRecord, since: number) {
  invoices.insert({
    _id: newVendorId('in'),
    subscription: subscription._id,
    payment_intent: paymentIntent._id,
    status: 'open',
    total: paymentIntent.amount,
    currency: paymentIntent.currency,
    description: paymentIntent.description,
    period_start: since,
    period_end: subscription.current_period_start,
    auto_advance: true,
    collection_method: 'charge_automatically',
  })
}

/** Saves a card for later payments. The first card becomes the default. */
export function attachCard(customer: string, { _id }: PaymentCardRecord, asDefault = false): CustomerRecord {
  paymentCards.update(_id, { customer })
  const record = customers.get(customer)!
  return asDefault || !record.default_source ? customers.update(customer, { default_source: _id }) : record
}

export function payWithCard(paymentIntent: PaymentIntentRecord, card: PaymentCardRecord) {
  const invoice = invoices.first({ payment_intent: paymentIntent._id })
  if (invoice) {
    // Guests can't save a card themselves. Theirs is saved here, to pay for the following months.
    if (users.get(customers.get(paymentIntent.customer)?.user)?.accountStatus === 'invited') attachCard(paymentIntent.customer, card)
    invoices.update(invoice._id, { status: 'paid' })
    subscriptions.update(invoice.subscription, { status: 'active' })
  }
  paymentIntents.update(paymentIntent._id, { status: 'succeeded', payment_method: card._id })
}

export const saveTypedCard = (fields: Record<string, unknown>): string =>
  paymentCards.insert({ _id: newVendorId('card'), customer: null, added: timestamp(), ...readTypedCard(fields) })._id

/** Pays with a new card or a saved one. Anybody who has the payment's secret may pay it. */
export function confirmPayment(clientSecret: string, token: string) {
  transaction(() => {
    const paymentIntent = paymentIntents.first({ client_secret: clientSecret })
    const card = paymentCards.get(token)
    ensure(paymentIntent?.cancellation_reason !== 'duplicate', 'You have already paid for this.')
    ensure(paymentIntent && paymentIntent.status !== 'canceled', PAYMENT_CLOSED)
    ensure(paymentIntent.status === 'succeeded' || (paymentIntent.expires_at ?? Infinity) > nowInSeconds(), PAYMENT_CLOSED)
    ensure(card && (card.customer === null || card.customer === paymentIntent.customer), 'Please enter the card again.')
    if (paymentIntent.status === 'succeeded') return
    ensure(!card.isDeclined, 'Your card was declined.')
    payWithCard(paymentIntent, card)
  })
}
