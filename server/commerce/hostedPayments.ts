import type { SetupIntent } from 'qv-core/graphql/generated/schemaTypes'
import type { Stripe } from 'stripe'
import { ensure } from '../errors'
import { FairQueue } from '../scheduling/FairQueue'
import { EXPANDED, idOf, saveCard, saveCustomer, saveInvoice, saveMerchant, savePayment, saveSubscription } from './hostedRecords'
import {
  type CustomerRecord,
  customerOf,
  customers,
  type InvoiceRecord,
  invoices,
  isActive,
  merchantOf,
  merchants,
  paymentCards,
  RUNNING_STATUSES,
  subscriptions,
} from './paymentRecords'
import type { Bill, PaymentService } from './payments'
import { callVendor } from './paymentVendor'

/** In seconds. Unpaid orders expire after a day, since the price may have changed by then. */
const DAY = 24 * 60 * 60

/** Makes the group the seller: the money goes to its account, and its name is on the buyer's bill. */
const sellerOf = ({ merchant }: Bill) => ({ on_behalf_of: merchant._id, transfer_data: { destination: merchant._id } })

/** Sets the card for future payments, also for subscriptions that were started with another card. */
async function setPaymentCard({ _id, user }: CustomerRecord, card: string) {
  const customer = await callVendor((vendor) => vendor.customers.update(_id, { invoice_settings: { default_payment_method: card } }))
  for (const subscription of subscriptions.list({ customer: _id, status: RUNNING_STATUSES }))
    await callVendor((vendor) => vendor.subscriptions.update(subscription._id, { default_payment_method: card }))
  return saveCustomer(customer, user)
}

/** The payment service keeps a copy of the card with which a subscription was started, and would go on charging it. */
async function removeCopies({ _id }: CustomerRecord) {
  const { data } = await callVendor((vendor) => vendor.customers.listPaymentMethods(_id, { limit: 100 }))
  for (const { id } of data) await callVendor((vendor) => vendor.paymentMethods.detach(id))
  customers.update(_id, { default_source: null })
}

/** Records are fetched and saved one at a time. Otherwise, an older state could be saved last. */
export const syncQueue = new FairQueue(1)

/** Fetches the current state of an invoice, with its payment and subscription. */
export async function syncInvoice(id: string) {
  const invoice = await callVendor((vendor) => vendor.invoices.retrieve(id, { expand: EXPANDED }))
  const subscription = idOf(invoice.parent?.subscription_details?.subscription)
  if (!subscriptions.get(subscription)) return undefined
  return saveInvoice(invoice, await callVendor((vendor) => vendor.subscriptions.retrieve(subscription)))
}

/** Fetches the current state of a payment, with its invoice if it has one. */
export async function syncPayment(id: string) {
  const invoice = invoices.first({ payment_intent: id })
  if (invoice) return (await syncInvoice(invoice._id))!.paymentIntent
  return savePayment(await callVendor((vendor) => vendor.paymentIntents.retrieve(id)))
}

/** Voiding an invoice also cancels its payment. A subscription whose first invoice was never paid is cancelled with it. */
async function cancelInvoice({ _id, subscription }: InvoiceRecord) {
  await callVendor((vendor) => vendor.invoices.voidInvoice(_id))
  const { status } = await callVendor((vendor) => vendor.subscriptions.retrieve(subscription))
  if (status === 'incomplete') await callVendor((vendor) => vendor.subscriptions.cancel(subscription))
}

/** The external payment service, in whose form fields people enter their cards. */
export const hostedPayments: PaymentService = {
  async saveCustomer({ _id: user }, details) {
    const { name, email, phone } = details
    const existing = customerOf(user)
    const sent = { name: name ?? undefined, email: email ?? undefined, phone: phone ?? undefined }
    const customer = await callVendor((vendor) =>
      existing ? vendor.customers.update(existing._id, sent) : vendor.customers.create({ ...sent, metadata: { user } }),
    )
    // If two tabs create a customer at the same time, the first one is used.
    return (!existing && customerOf(user)) || saveCustomer(customer, user)
  },
  async addCard(customer, token, asDefault) {
    const { id } = await callVendor((vendor) => vendor.paymentMethods.create({ type: 'card', card: { token } }))
    saveCard(await callVendor((vendor) => vendor.paymentMethods.attach(id, { customer: customer._id })))
    return asDefault || !customer.default_source ? setPaymentCard(customer, id) : customer
  },
  async removeCard(customer, { _id }) {
    await callVendor((vendor) => vendor.paymentMethods.detach(_id))
    paymentCards.remove(_id)
    const cards = paymentCards.list({ customer: customer._id }, { order: '-added' })
    const next = cards.find((card) => card._id === customer.default_source) ?? cards[0]
    if (next) await setPaymentCard(customer, next._id)
    else await removeCopies(customer)
  },
  setDefaultCard: (customer, card) => setPaymentCard(customer, card._id),
  async prepareCard({ _id: customer }) {
    const intent = await callVendor((vendor) =>
      vendor.setupIntents.create({ customer, allowed_payment_method_types: ['card'], usage: 'off_session' }),
    )
    const { id, object, client_secret, status, livemode, usage } = intent
    return { id, object, client_secret, customer, status, livemode, usage } satisfies SetupIntent
  },

  async charge(bill) {
    const { merchant, customer, amount, currency, description } = bill
    const payment = await callVendor((vendor) =>
      vendor.paymentIntents.create({
        amount,
        currency: currency.toLowerCase(),
        description,
        customer: customer._id,
        receipt_email: customer.email ?? undefined,
        allowed_payment_method_types: ['card'],
        ...sellerOf(bill),
      }),
    )
    return savePayment(payment, { account: merchant._id, expires_at: Math.min(bill.expires_at ?? Infinity, payment.created + DAY) })
  },
  refresh: ({ _id }) => syncQueue.run(() => syncPayment(_id)),
  async cancel({ _id }, cancellation_reason) {
    const invoice = invoices.first({ payment_intent: _id })
    const cancelled = invoice ? cancelInvoice(invoice) : callVendor((vendor) => vendor.paymentIntents.cancel(_id, { cancellation_reason }))
    const [{ status, reason }] = (await Promise.allSettled([cancelled])) as [{ status: string; reason?: unknown }]
    const payment = await syncPayment(_id)
    // The buyer may have paid at the last moment. If so, the payment stands.
    if (status === 'rejected' && payment.status === 'requires_payment_method') throw reason
    return payment
  },
  async subscribe(bill, monthly) {
    const { customer, amount, description } = bill
    const currency = bill.currency.toLowerCase()
    const price = await callVendor((vendor) =>
      vendor.prices.create({ currency, unit_amount: monthly, recurring: { interval: 'month' }, product_data: { name: description } }),
    )
    const discount =
      amount < monthly &&
      (await callVendor((vendor) => vendor.coupons.create({ duration: 'once', amount_off: monthly - amount, currency })))
    const { id, latest_invoice } = await callVendor((vendor) =>
      vendor.subscriptions.create({
        customer: customer._id,
        description,
        items: [{ price: price.id }],
        ...(discount && { discounts: [{ coupon: discount.id }] }),
        payment_behavior: 'default_incomplete',
        payment_settings: { payment_method_types: ['card'], save_default_payment_method: 'on_subscription' },
        ...sellerOf(bill),
      } satisfies Stripe.SubscriptionCreateParams),
    )
    const [subscription, invoice] = await Promise.all([
      callVendor((vendor) => vendor.subscriptions.retrieve(id)),
      callVendor((vendor) => vendor.invoices.retrieve(idOf(latest_invoice), { expand: EXPANDED })),
    ])
    const saved = saveInvoice(invoice, subscription)
    ensure(saved, 'This subscription could not be started. Please try again.')
    return { subscription: subscriptions.get(id)!, paymentIntent: saved.paymentIntent }
  },
  setCancelAtPeriodEnd: async ({ _id }, isCancelled) =>
    saveSubscription(await callVendor((vendor) => vendor.subscriptions.update(_id, { cancel_at_period_end: isCancelled }))),
  /** The client pays the returned invoice with any card, which then also pays for the following months. */
  retryInvoice: async (invoice) => (await syncInvoice(invoice._id))?.invoice ?? invoice,

  async saveMerchant(group, { email, country }) {
    const existing = merchantOf(group)
    // The owner manages an existing account at the payment service. Only the country can't be changed there, so another country needs a new
    // account. Once the owner has submitted all details, the account stays.
    if (existing && (existing.details_submitted || !country || existing.country === country))
      return saveMerchant(await callVendor((vendor) => vendor.accounts.retrieve(existing._id)), group)
    const account = await callVendor((vendor) =>
      vendor.accounts.create({
        type: 'express',
        email: email ?? undefined,
        country: country ?? undefined,
        capabilities: { card_payments: { requested: true }, transfers: { requested: true } },
        metadata: { group },
      }),
    )
    // Another admin may have created an account meanwhile.
    const other = merchantOf(group)
    if (other && other._id !== existing?._id) return other
    if (existing) merchants.remove(existing._id)
    return saveMerchant(account, group)
  },
  async merchantPage(merchant, root) {
    const { _id: account, group } = merchant
    if (isActive(merchant)) return callVendor((vendor) => vendor.accounts.createLoginLink(account))
    const page = `${root}/g/${group}`
    return callVendor((vendor) =>
      vendor.accountLinks.create({
        account,
        type: 'account_onboarding',
        refresh_url: `${page}?refresh=true`,
        return_url: `${page}?success=true`,
      }),
    )
  },
}
