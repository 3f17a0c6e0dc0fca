import type { InvoiceStatus } from 'qv-core/graphql/generated/schemaTypes'
import { CardBrand } from 'qv-core/rules/money'
import type { Stripe } from 'stripe'
import type { Collection, Stored } from '../store/collection'
import { transaction } from '../store/database'
import {
  type CancellationReason,
  customers,
  invoices,
  merchants,
  type PaymentIntentRecord,
  paymentCards,
  paymentIntents,
  type SubscriptionRecord,
  subscriptions,
} from './paymentRecords'

// Stores records of the payment service. Each one is replaced by its current state, so repeated or reordered webhooks do no harm.

const save = <Item extends Stored>(collection: Collection<Item>, item: Item) => {
  const { _id, ...changes } = item
  return collection.get(_id) ? collection.update(_id, changes as Partial<Omit<Item, '_id'>>) : collection.insert(item)
}

/** The id of a related record. The payment service sends either the id or the complete record. */
export const idOf = (related: string | { id: string } | null | undefined) =>
  typeof related === 'object' ? (related?.id ?? '') : (related ?? '')

export const saveMerchant = ({ id, email, country, ...flags }: Stripe.Account, group: string) =>
  save(merchants, {
    _id: id,
    group,
    email: email ?? null,
    country: country ?? null,
    charges_enabled: flags.charges_enabled,
    payouts_enabled: flags.payouts_enabled,
    details_submitted: flags.details_submitted,
  })

export const saveCustomer = ({ id, name, email, phone, invoice_settings }: Stripe.Customer, user: string) =>
  save(customers, { _id: id, user, name, email, phone, default_source: idOf(invoice_settings.default_payment_method) || null })

/** The payment service writes names such as "american_express". */
export const readableBrand = (brand: string) =>
  CardBrand[brand.toUpperCase() as keyof typeof CardBrand] ??
  brand.replaceAll('_', ' ').replace(/\b[a-z]/g, (letter) => letter.toUpperCase())

export const saveCard = ({ id, card, customer, created }: Stripe.PaymentMethod) =>
  save(paymentCards, {
    _id: id,
    customer: idOf(customer) || null,
    brand: readableBrand(card?.display_brand ?? card?.brand ?? ''),
    exp_month: card?.exp_month ?? 0,
    exp_year: card?.exp_year ?? 0,
    last4: card?.last4 ?? '',
    added: new Date(created * 1000).toISOString(),
    isDeclined: false,
  })

const REASONS: readonly string[] = ['duplicate', 'abandoned'] satisfies CancellationReason[]

export function savePayment(payment: Stripe.PaymentIntent, more: { account?: string; expires_at?: number } = {}): PaymentIntentRecord {
  const { id, status, cancellation_reason, amount, currency, description, receipt_email, client_secret, created, livemode } = payment
  const isFinal = status === 'succeeded' || status === 'canceled'
  return save<PaymentIntentRecord>(paymentIntents, {
    _id: id,
    account: idOf(payment.transfer_data?.destination),
    customer: idOf(payment.customer),
    amount,
    currency: currency.toUpperCase(),
    description: description ?? '',
    receipt_email,
    client_secret: client_secret ?? '',
    payment_method: idOf(payment.payment_method) || null,
    // Other states, such as waiting for the buyer's bank, still count as unpaid.
    status: isFinal ? (status as PaymentIntentRecord['status']) : 'requires_payment_method',
    ...(cancellation_reason && REASONS.includes(cancellation_reason) && { cancellation_reason: cancellation_reason as CancellationReason }),
    created,
    livemode,
    ...more,
  })
}

export function saveSubscription(subscription: Stripe.Subscription): SubscriptionRecord {
  const { id, status, description, created, livemode } = subscription
  const [item] = subscription.items.data
  const wasPaid = subscriptions.get(id)?.status !== 'incomplete'
  return save(subscriptions, {
    _id: id,
    account: idOf(subscription.transfer_data?.destination),
    customer: idOf(subscription.customer),
    amount: item?.price.unit_amount ?? 0,
    currency: subscription.currency.toUpperCase(),
    description: description ?? '',
    // A subscription that was never paid made nobody a member, so its end must not remove anybody.
    status: (status === 'canceled' && !wasPaid ? 'incomplete_expired' : status) as SubscriptionRecord['status'],
    cancel_at_period_end: subscription.cancel_at_period_end || subscription.cancel_at !== null,
    current_period_start: item?.current_period_start ?? created,
    current_period_end: item?.current_period_end ?? created,
    created,
    livemode,
  })
}

/** The option to get an invoice together with its payment. Drafts have no payment yet. */
export const EXPANDED = ['payments.data.payment.payment_intent']
const paymentOf = ({ payments }: Stripe.Invoice) => payments?.data.at(-1)?.payment.payment_intent as Stripe.PaymentIntent | undefined

/** Saves an invoice with its subscription. The payment comes last, because saving it completes the order, which needs the other records. */
export function saveInvoice(invoice: Stripe.Invoice, subscription: Stripe.Subscription) {
  const payment = paymentOf(invoice)
  return transaction(() => {
    const { description } = saveSubscription(subscription)
    if (!payment) return undefined
    const saved = save(invoices, {
      _id: invoice.id!,
      subscription: subscription.id,
      payment_intent: payment.id,
      status: invoice.status as InvoiceStatus,
      total: invoice.total,
      currency: invoice.currency.toUpperCase(),
      description: invoice.description ?? description,
      period_start: invoice.period_start,
      period_end: invoice.period_end,
      auto_advance: invoice.auto_advance ?? false,
      collection_method: invoice.collection_method,
    })
    return { invoice: saved, paymentIntent: savePayment(payment, { account: idOf(subscription.transfer_data?.destination) }) }
  })
}
