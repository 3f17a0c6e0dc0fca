import { demand } from '../refusal'
import { transaction } from '../store/database'
import { idFor, keepCard, openIntent, seconds, writeInvoice } from './localBilling'
import { monthAfter } from './localClock'
import { openMerchantPage } from './merchantPage'
import { customerOf, customers, merchantOf, merchants, paymentCards, paymentIntents, subscriptions } from './paymentRecords'
import type { PaymentService } from './payments'

/** The payment service as this server plays it. No money moves. */
export const localPayments: PaymentService = {
  async saveCustomer({ _id: user }, details) {
    const known = customerOf(user)
    return known ? customers.update(known._id, details) : customers.insert({ _id: idFor('cus'), user, ...details, default_source: null })
  },
  async addCard(customer, token, asDefault) {
    return transaction(() => {
      const card = paymentCards.get(token)
      demand(card && card.customer === null, 'Please enter the card again.')
      return keepCard(customer._id, card, asDefault)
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
    const id = idFor('seti')
    const intent = { id, object: 'setup_intent', client_secret: idFor(`${id}_secret`), customer }
    return { ...intent, status: 'requires_payment_method', livemode: false, usage: 'off_session' }
  },

  charge: async (bill) => openIntent(bill),
  cancel: async ({ _id }, cancellation_reason) => paymentIntents.update(_id, { status: 'canceled', cancellation_reason }),
  async subscribe(bill, monthly) {
    return transaction(() => {
      const now = seconds()
      const subscription = subscriptions.insert({
        _id: idFor('sub'),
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
      const paymentIntent = openIntent(bill)
      writeInvoice(subscription, paymentIntent, now)
      return { subscription, paymentIntent }
    })
  },
  endWithPeriod: async ({ _id }, ends) => subscriptions.update(_id, { cancel_at_period_end: ends }),
  async retryInvoice(invoice, card) {
    paymentIntents.update(invoice.payment_intent, { payment_method: card._id })
    return invoice
  },

  async saveMerchant(group, { email, country }) {
    const known = merchantOf(group)
    if (known) return merchants.update(known._id, { email, country })
    const flags = { charges_enabled: false, payouts_enabled: false, details_submitted: false }
    return merchants.insert({ _id: idFor('acct'), group, email: email ?? null, country: country ?? null, ...flags })
  },
  merchantPage: async (merchant, root) => openMerchantPage(merchant, root),
}
