import { ensure } from '../errors'
import { transaction } from '../store/database'
import { openMerchantPage } from './merchantPage'
import { customerOf, customers, merchantOf, merchants, paymentCards, paymentIntents, subscriptions } from './paymentRecords'
import type { PaymentService } from './payments'
import { attachCard, createInvoice, createPaymentIntent, monthAfter, newVendorId, nowInSeconds } from './simulatedBilling'

/** Simulates the payment service. No money moves. */
export const simulatedPayments: PaymentService = {
  async saveCustomer({ _id: user }, details) {
    const existing = customerOf(user)
    return existing
      ? customers.update(existing._id, details)
      : customers.insert({ _id: newVendorId('cus'), user, ...details, default_source: null })
  },
  async addCard(customer, token, asDefault) {
    return transaction(() => {
      const card = paymentCards.get(token)
      ensure(card && card.customer === null, 'Please enter the card again.')
      return attachCard(customer._id, card, asDefault)
    })
  },
  async removeCard({ _id: customer, default_source }, { _id }) {
    transaction(() => {
      paymentCards.remove(_id)
      if (default_source === _id) customers.update(customer, { default_source: paymentCards.first({ customer }, '-added')?._id ?? null })
    })
  },
  setDefaultCard: async ({ _id }, card) => customers.update(_id, { default_source: card._id }),
  async prepareCard({ _id: customer }) {
    const id = newVendorId('seti')
    const intent = { id, object: 'setup_intent', client_secret: newVendorId(`${id}_secret`), customer }
    return { ...intent, status: 'requires_payment_method', livemode: false, usage: 'off_session' }
  },

  charge: async (bill) => createPaymentIntent(bill),
  refresh: async (paymentIntent) => paymentIntent,
  cancel: async ({ _id }, cancellation_reason) => paymentIntents.update(_id, { status: 'canceled', cancellation_reason }),
  async subscribe(bill, monthly) {
    return transaction(() => {
      const now = nowInSeconds()
      const subscription = subscriptions.insert({
        _id: newVendorId('sub'),
        account: bill.merchant._id,
        customer: bill.customer._id,
        amount: monthly,
        currency: bill.currency,
        description: bill.description,
        status: 'incomplete',
        cancel_at_period_end: false,
        current_period_start: now,
        current_period_end: monthAfter(now),
        created: now,
        livemode: false,
      })
      const paymentIntent = createPaymentIntent(bill)
      createInvoice(subscription, paymentIntent, now)
      return { subscription, paymentIntent }
    })
  },
  setCancelAtPeriodEnd: async ({ _id }, isCancelled) => subscriptions.update(_id, { cancel_at_period_end: isCancelled }),
  async retryInvoice(invoice, card) {
    paymentIntents.update(invoice.payment_intent, { payment_method: card._id })
    return invoice
  },

  async saveMerchant(group, { email, country }) {
    const existing = merchantOf(group)
    if (existing) return merchants.update(existing._id, { email, country })
    const flags = { charges_enabled: false, payouts_enabled: false, details_submitted: false }
    return merchants.insert({ _id: newVendorId('acct'), group, email: email ?? null, country: country ?? null, ...flags })
  },
  merchantPage: async (merchant, root) => openMerchantPage(merchant, root),
}
