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
  /** What is paid now. */
  amount: number
  currency: string
  description: string
  /** From then on nobody can pay it. */
  expires_at?: number
}

/**
 * What the shop asks of a payment service. Whatever comes of it, at once or later, the service writes into the payment
 * records; a payment itself is confirmed between the browser and the service.
 */
export interface PaymentService {
  /** The person as a customer, with the details that were given. */
  saveCustomer(user: UserRecord, details: CustomerDetails): Promise<CustomerRecord>
  /** Keeps the card behind a token for later payments. */
  addCard(customer: CustomerRecord, token: string, asDefault: boolean): Promise<CustomerRecord>
  removeCard(customer: CustomerRecord, card: PaymentCardRecord): Promise<void>
  setDefaultCard(customer: CustomerRecord, card: PaymentCardRecord): Promise<CustomerRecord>
  prepareCard(customer: CustomerRecord): Promise<SetupIntent>

  charge(bill: Bill): Promise<PaymentIntentRecord>
  /** Nobody can pay it any more. */
  cancel(paymentIntent: PaymentIntentRecord, reason: CancellationReason): Promise<PaymentIntentRecord>
  /** The bill is the first month's; the others cost `monthly`. A guest, who can't save a card, pays them with the same one. */
  subscribe(bill: Bill, monthly: number): Promise<{ subscription: SubscriptionRecord; paymentIntent: PaymentIntentRecord }>
  endWithPeriod(subscription: SubscriptionRecord, ends: boolean): Promise<SubscriptionRecord>
  /** Makes an unpaid invoice ready to be paid with another card. */
  retryInvoice(invoice: InvoiceRecord, card: PaymentCardRecord): Promise<InvoiceRecord>

  saveMerchant(group: string, details: { email?: string | null; country?: string | null }): Promise<MerchantRecord>
  /** The service's page for the merchant, which leads back to the group under `root`. */
  merchantPage(merchant: MerchantRecord, root: string): Promise<MerchantAccountLink>
}

/** This server plays the payment service as long as there is no account with a real one. */
export const payments: PaymentService = settings.paymentAccount ? hostedPayments : simulatedPayments
