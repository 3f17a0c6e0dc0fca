import type { InvoiceStatus, SubscriptionStatus } from 'qv-core/graphql/generated/schemaTypes'
import { Collection, type Stored } from '../store/collection'

// Records of the payment service, with its field names and its `id` as our `_id`. Times are in seconds, except `added`, and money is in
// cents. Only the payment service's adapters write them. The shop reads them, and watches for changes.

export interface CustomerRecord extends Stored {
  user: string
  name?: string | null
  email?: string | null
  phone?: string | null
  default_source: string | null
}
export const customers = new Collection<CustomerRecord>('customers', { user: 'user' })

/** The card details that may be stored. A card that was only typed in has no customer yet. */
export interface PaymentCardRecord extends Stored {
  customer: string | null
  brand: string
  exp_month: number
  exp_year: number
  last4: string
  added: string
  isDeclined: boolean
}
export const paymentCards = new Collection<PaymentCardRecord>('paymentCards', { customer: 'customer', added: 'added' })

/** A duplicate is a payment for something that was already paid. */
export type CancellationReason = 'duplicate' | 'abandoned'

export interface PaymentIntentRecord extends Stored {
  /** The merchant account that gets the money. */
  account: string
  customer: string
  amount: number
  currency: string
  description: string
  receipt_email: string | null
  client_secret: string
  payment_method: string | null
  status: 'requires_payment_method' | 'succeeded' | 'canceled'
  cancellation_reason?: CancellationReason
  created: number
  expires_at?: number
  livemode: boolean
}
export const paymentIntents = new Collection<PaymentIntentRecord>('paymentIntents', {
  account: 'account',
  client_secret: 'client_secret',
  created: 'created',
})

export interface SubscriptionRecord extends Stored {
  account: string
  customer: string
  /** The monthly price. */
  amount: number
  currency: string
  description: string
  status: SubscriptionStatus
  cancel_at_period_end: boolean
  current_period_start: number
  current_period_end: number
  created: number
  livemode: boolean
}
export const subscriptions = new Collection<SubscriptionRecord>('subscriptions', {
  account: 'account',
  customer: 'customer',
  status: 'status',
  ends: 'current_period_end',
})

/** A subscription with one of these statuses makes its owner a member. It is renewed unless `cancel_at_period_end` is set. */
export const RUNNING_STATUSES: SubscriptionStatus[] = ['active', 'trialing', 'past_due']

export interface InvoiceRecord extends Stored {
  subscription: string
  payment_intent: string
  status: InvoiceStatus
  total: number
  currency: string
  description: string
  period_start: number
  /** Also the time when the invoice was issued. */
  period_end: number
  auto_advance: boolean
  collection_method: string
}
export const invoices = new Collection<InvoiceRecord>('invoices', {
  subscription: 'subscription',
  payment_intent: 'payment_intent',
  written: 'period_end',
})

/** A group's account at the payment service. */
export interface MerchantRecord extends Stored {
  group: string
  email: string | null
  country: string | null
  charges_enabled: boolean
  payouts_enabled: boolean
  details_submitted: boolean
}
export const merchants = new Collection<MerchantRecord>('merchants', { group: 'group' })

export const customerOf = (user: string) => customers.first({ user })
export const merchantOf = (group: string) => merchants.first({ group })
export const isActive = ({ charges_enabled, payouts_enabled, details_submitted }: MerchantRecord) =>
  charges_enabled && payouts_enabled && details_submitted
