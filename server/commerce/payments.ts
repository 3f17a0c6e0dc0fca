import type { MerchantAccountLink, SetupIntent } from 'qv-core/graphql/generated/schemaTypes'
import { settings } from '../settings'
import type { UserRecord } from '../store/records'
import { hostedPayments } from './hostedPayments'
import type {
  CancellationReason,
  CustomerRecord,
  InvoiceRecord,
  MerchantRecord,
  PaymentCardRecord,
  PaymentIntentRecord,
  SubscriptionRecord,
} from './paymentRecords'
import { simulatedPayments } from './simulatedPayments'

export interface CustomerDetails {
  name?: string | null
  email?: string | null
  phone?: string | null
}

export interface Bill {
  merchant: MerchantRecord
  customer: CustomerRecord
  /** The amount due now. */
  amount: number
  currency: string
  description: string
  /** In seconds. After this time, the bill can't be paid any more. */
  expires_at?: number
}

/**
 * What the shop needs from a payment service. The service writes all results to the payment records, immediately or later. A payment itself
 * is confirmed between the browser and the service.
 */
export interface PaymentService {
  /** Creates the user's customer record, or updates it with these details. */
  saveCustomer(user: UserRecord, details: CustomerDetails): Promise<CustomerRecord>
  /** Saves the card behind a token for later payments. */
  addCard(customer: CustomerRecord, token: string, asDefault: boolean): Promise<CustomerRecord>
  removeCard(customer: CustomerRecord, card: PaymentCardRecord): Promise<void>
  setDefaultCard(customer: CustomerRecord, card: PaymentCardRecord): Promise<CustomerRecord>
  prepareCard(customer: CustomerRecord): Promise<SetupIntent>

  charge(bill: Bill): Promise<PaymentIntentRecord>
  /** Updates a payment whose webhook may be late. */
  refresh(paymentIntent: PaymentIntentRecord): Promise<PaymentIntentRecord>
  /** After this, the payment can't be made any more. If the buyer has paid at the last moment, the payment stands. */
  cancel(paymentIntent: PaymentIntentRecord, reason: CancellationReason): Promise<PaymentIntentRecord>
  /**
   * The bill is for the first month, and every further month costs `monthly`. Guests can't save a card, so the card with which they paid
   * the bill is also charged for further months.
   */
  subscribe(bill: Bill, monthly: number): Promise<{ subscription: SubscriptionRecord; paymentIntent: PaymentIntentRecord }>
  setCancelAtPeriodEnd(subscription: SubscriptionRecord, isCancelled: boolean): Promise<SubscriptionRecord>
  /** Prepares an unpaid invoice to be paid with another card. */
  retryInvoice(invoice: InvoiceRecord, card: PaymentCardRecord): Promise<InvoiceRecord>

  saveMerchant(group: string, details: { email?: string | null; country?: string | null }): Promise<MerchantRecord>
  /** The payment service's page for the merchant. It leads back to the group's page on the site `root`. */
  merchantPage(merchant: MerchantRecord, root: string): Promise<MerchantAccountLink>
}

/** Payments are simulated unless there is an account at a real service. */
export const payments: PaymentService = settings.paymentAccount ? hostedPayments : simulatedPayments
