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

export const idOf = (told: string | { id: string } | null | undefined) => (typeof told === 'object' ? (told?.id ?? '') : (told ?? ''))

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

export function savePayment(told: Stripe.PaymentIntent, more: { account?: string; expires_at?: number } = {}): PaymentIntentRecord {
  const { id, status, cancellation_reason, amount, currency, description, receipt_email, client_secret, created, livemode } = told
  const isOver = status === 'succeeded' || status === 'canceled'
  return save<PaymentIntentRecord>(paymentIntents, {
    _id: id,
    account: idOf(told.transfer_data?.destination),
    customer: idOf(told.customer),
    amount,
    currency: currency.toUpperCase(),
    description: description ?? '',
    receipt_email,
    client_secret: client_secret ?? '',
    payment_method: idOf(told.payment_method) || null,
    // Other states, such as waiting for the buyer's bank, still count as unpaid.
    status: isOver ? (status as PaymentIntentRecord['status']) : 'requires_payment_method',
    ...(cancellation_reason && REASONS.includes(cancellation_reason) && { cancellation_reason: cancellation_reason as CancellationReason }),
    created,
    livemode,
    ...more,
  })
}

export function saveSubscription(told: Stripe.Subscription): SubscriptionRecord {
  const { id, status, description, created, livemode } = told
  const [item] = told.items.data
  const hasBegun = subscriptions.get(id)?.status !== 'incomplete'
  return save(subscriptions, {
    _id: id,
    account: idOf(told.transfer_data?.destination),
    customer: idOf(told.customer),
    amount: item?.price.unit_amount ?? 0,
    currency: told.currency.toUpperCase(),
    description: description ?? '',
    // A subscription that was never paid made nobody a member, so its end must not remove anybody.
    status: (status === 'canceled' && !hasBegun ? 'incomplete_expired' : status) as SubscriptionRecord['status'],
    cancel_at_period_end: told.cancel_at_period_end || told.cancel_at !== null,
    current_period_start: item?.current_period_start ?? created,
    current_period_end: item?.current_period_end ?? created,
    created,
    livemode,
  })
}

/** Includes an invoice's payment, which a draft doesn't have yet. */
export const EXPANDED = ['payments.data.payment.payment_intent']
const paymentOf = ({ payments }: Stripe.Invoice) => payments?.data.at(-1)?.payment.payment_intent as Stripe.PaymentIntent | undefined

/** Saves an invoice with its subscription. The payment comes last, because it triggers the order that depends on the others. */
export function saveInvoice(told: Stripe.Invoice, subscription: Stripe.Subscription) {
  const payment = paymentOf(told)
  return transaction(() => {
    const { description } = saveSubscription(subscription)
    if (!payment) return undefined
    const invoice = save(invoices, {
      _id: told.id!,
      subscription: subscription.id,
      payment_intent: payment.id,
      status: told.status as InvoiceStatus,
      total: told.total,
      currency: told.currency.toUpperCase(),
      description: told.description ?? description,
      period_start: told.period_start,
      period_end: told.period_end,
      auto_advance: told.auto_advance ?? false,
      collection_method: told.collection_method,
    })
    return { invoice, paymentIntent: savePayment(payment, { account: idOf(subscription.transfer_data?.destination) }) }
  })
}
