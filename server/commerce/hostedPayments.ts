import type { SetupIntent } from 'qv-core/graphql/generated/schemaTypes'
import type { Stripe } from 'stripe'
import { demand } from '../refusal'
import { EXPANDED, idOf, keepCard, keepCustomer, keepInvoice, keepMerchant, keepPayment, keepSubscription } from './hostedRecords'
import {
  type CustomerRecord,
  customerOf,
  type InvoiceRecord,
  invoices,
  isActive,
  merchantOf,
  merchants,
  paymentCards,
  RUNNING,
  subscriptions,
} from './paymentRecords'
import type { Bill, PaymentService } from './payments'
import { askVendor } from './paymentVendor'

/** Nobody comes back to a cart after that, and its price may be another one by then. */
const DAY = 24 * 60 * 60

/** The group is who sells: the money goes to its account, and its name stands on the buyer's bill. */
const seller = ({ merchant }: Bill) => ({ on_behalf_of: merchant._id, transfer_data: { destination: merchant._id } })

/** The card that pays what becomes due, also for subscriptions that were begun with another one. */
async function payWith({ _id, user }: CustomerRecord, card: string | undefined) {
  const customer = await askVendor((vendor) => vendor.customers.update(_id, { invoice_settings: { default_payment_method: card ?? '' } }))
  if (card)
    for (const subscription of subscriptions.list({ customer: _id, status: RUNNING }))
      await askVendor((vendor) => vendor.subscriptions.update(subscription._id, { default_payment_method: card }))
  return keepCustomer(customer, user)
}

/** An invoice as it is now, with its payment and its subscription. */
export async function bringInvoice(id: string) {
  const invoice = await askVendor((vendor) => vendor.invoices.retrieve(id, { expand: EXPANDED }))
  const subscription = idOf(invoice.parent?.subscription_details?.subscription)
  if (!subscriptions.get(subscription)) return undefined
  return keepInvoice(invoice, await askVendor((vendor) => vendor.subscriptions.retrieve(subscription)))
}

export const bringPayment = async (id: string) => keepPayment(await askVendor((vendor) => vendor.paymentIntents.retrieve(id)))

/** The payment of an invoice ends with the invoice, and a subscription that never began with its first one. */
async function cancelInvoice({ _id, subscription }: InvoiceRecord) {
  await askVendor((vendor) => vendor.invoices.voidInvoice(_id))
  const { status } = await askVendor((vendor) => vendor.subscriptions.retrieve(subscription))
  if (status === 'incomplete') await askVendor((vendor) => vendor.subscriptions.cancel(subscription))
}

/** The payment service in whose fields people type their cards. */
export const hostedPayments: PaymentService = {
  async saveCustomer({ _id: user }, details) {
    const { name, email, phone } = details
    const known = customerOf(user)
    const sent = { name: name ?? undefined, email: email ?? undefined, phone: phone ?? undefined }
    const customer = await askVendor((vendor) =>
      known ? vendor.customers.update(known._id, sent) : vendor.customers.create({ ...sent, metadata: { user } }),
    )
    // Who asks in two tabs at once is one customer all the same: the first counts.
    return (!known && customerOf(user)) || keepCustomer(customer, user)
  },
  async addCard(customer, token, asDefault) {
    const { id } = await askVendor((vendor) => vendor.paymentMethods.create({ type: 'card', card: { token } }))
    keepCard(await askVendor((vendor) => vendor.paymentMethods.attach(id, { customer: customer._id })))
    return asDefault || !customer.default_source ? payWith(customer, id) : customer
  },
  async removeCard(customer, { _id }) {
    await askVendor((vendor) => vendor.paymentMethods.detach(_id))
    paymentCards.remove(_id)
    if (customer.default_source === _id) await payWith(customer, paymentCards.first({ customer: customer._id }, '-added')?._id)
  },
  setDefaultCard: (customer, card) => payWith(customer, card._id),
  async prepareCard({ _id: customer }) {
    const intent = await askVendor((vendor) =>
      vendor.setupIntents.create({ customer, allowed_payment_method_types: ['card'], usage: 'off_session' }),
    )
    const { id, object, client_secret, status, livemode, usage } = intent
    return { id, object, client_secret, customer, status, livemode, usage } satisfies SetupIntent
  },

  async charge(bill) {
    const { merchant, customer, amount, currency, description } = bill
    const payment = await askVendor((vendor) =>
      vendor.paymentIntents.create({
        amount,
        currency: currency.toLowerCase(),
        description,
        customer: customer._id,
        receipt_email: customer.email ?? undefined,
        allowed_payment_method_types: ['card'],
        ...seller(bill),
      }),
    )
    return keepPayment(payment, { account: merchant._id, expires_at: Math.min(bill.expires_at ?? Infinity, payment.created + DAY) })
  },
  async cancel({ _id }, cancellation_reason) {
    const invoice = invoices.first({ payment_intent: _id })
    const cancelled = invoice ? cancelInvoice(invoice) : askVendor((vendor) => vendor.paymentIntents.cancel(_id, { cancellation_reason }))
    const [{ status, reason }] = (await Promise.allSettled([cancelled])) as [{ status: string; reason?: unknown }]
    const payment = invoice ? (await bringInvoice(invoice._id))!.paymentIntent : await bringPayment(_id)
    // What somebody has paid at the last moment is paid.
    if (status === 'rejected' && payment.status === 'requires_payment_method') throw reason
    return payment
  },
  async subscribe(bill, monthly) {
    const { customer, amount, description } = bill
    const currency = bill.currency.toLowerCase()
    const price = await askVendor((vendor) =>
      vendor.prices.create({ currency, unit_amount: monthly, recurring: { interval: 'month' }, product_data: { name: description } }),
    )
    const discount =
      amount < monthly && (await askVendor((vendor) => vendor.coupons.create({ duration: 'once', amount_off: monthly - amount, currency })))
    const { id, latest_invoice } = await askVendor((vendor) =>
      vendor.subscriptions.create({
        customer: customer._id,
        description,
        items: [{ price: price.id }],
        ...(discount && { discounts: [{ coupon: discount.id }] }),
        payment_behavior: 'default_incomplete',
        payment_settings: { payment_method_types: ['card'], save_default_payment_method: 'on_subscription' },
        ...seller(bill),
      } satisfies Stripe.SubscriptionCreateParams),
    )
    const [subscription, invoice] = await Promise.all([
      askVendor((vendor) => vendor.subscriptions.retrieve(id)),
      askVendor((vendor) => vendor.invoices.retrieve(idOf(latest_invoice), { expand: EXPANDED })),
    ])
    const begun = keepInvoice(invoice, subscription)
    demand(begun, 'This subscription could not begin. Please try again.')
    return { subscription: subscriptions.get(id)!, paymentIntent: begun.paymentIntent }
  },
  endWithPeriod: async ({ _id }, ends) =>
    keepSubscription(await askVendor((vendor) => vendor.subscriptions.update(_id, { cancel_at_period_end: ends }))),
  /** Its payment takes any card, and keeps the one that pays. */
  retryInvoice: async (invoice) => (await bringInvoice(invoice._id))?.invoice ?? invoice,

  async saveMerchant(group, { email, country }) {
    const known = merchantOf(group)
    // From its first page on the account is its owner's to change. The country alone stays for ever.
    if (known && (known.details_submitted || !country || known.country === country))
      return keepMerchant(await askVendor((vendor) => vendor.accounts.retrieve(known._id)), group)
    const account = await askVendor((vendor) =>
      vendor.accounts.create({
        type: 'express',
        email: email ?? undefined,
        country: country ?? undefined,
        capabilities: { card_payments: { requested: true }, transfers: { requested: true } },
        metadata: { group },
      }),
    )
    const other = merchantOf(group)
    if (other && other._id !== known?._id) return other
    if (known) merchants.remove(known._id)
    return keepMerchant(account, group)
  },
  async merchantPage(merchant, root) {
    const { _id: account, group } = merchant
    if (isActive(merchant)) return askVendor((vendor) => vendor.accounts.createLoginLink(account))
    const page = `${root}/g/${group}`
    return askVendor((vendor) =>
      vendor.accountLinks.create({
        account,
        type: 'account_onboarding',
        refresh_url: `${page}?refresh=true`,
        return_url: `${page}?success=true`,
      }),
    )
  },
}
