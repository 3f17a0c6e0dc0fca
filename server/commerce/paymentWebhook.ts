import { HttpError, readBody, sendJson } from '../http/body'
import type { Handler } from '../http/handler'
import { logError } from '../log'
import { cancelOrphanedSubscriptions, endSubscriptionsOfFreeGroups } from './closeShop'
import { syncInvoice, syncPayment, syncQueue } from './hostedPayments'
import { saveCard, saveCustomer, saveMerchant, saveSubscription } from './hostedRecords'
import { orders } from './order'
import { customers, merchants, paymentIntents, subscriptions } from './paymentRecords'
import { payments } from './payments'
import { callVendor, readWebhookEvent } from './paymentVendor'

/**
 * A webhook only says which record has changed. Its current state is fetched, one record at a time, so it doesn't matter if webhooks are
 * repeated or out of order. Unknown records are ignored, since the account may be used for other things too.
 */
const syncByType: Record<string, (id: string) => Promise<unknown> | undefined> = {
  payment_intent: (id) => paymentIntents.get(id) && syncPayment(id),
  invoice: syncInvoice,
  subscription: (id) => subscriptions.get(id) && callVendor(async (vendor) => saveSubscription(await vendor.subscriptions.retrieve(id))),
  customer(id) {
    const stored = customers.get(id)
    if (!stored) return undefined
    return callVendor(async (vendor) => {
      const customer = await vendor.customers.retrieve(id)
      if (!customer.deleted) saveCustomer(customer, stored.user)
    })
  },
  account(id) {
    const stored = merchants.get(id)
    return stored && callVendor(async (vendor) => saveMerchant(await vendor.accounts.retrieve(id), stored.group))
  },
  setup_intent: (id) =>
    callVendor(async (vendor) => {
      const { status, payment_method } = await vendor.setupIntents.retrieve(id, { expand: ['payment_method'] })
      if (status !== 'succeeded' || typeof payment_method !== 'object' || !payment_method) return
      if (customers.get(String(payment_method.customer))) saveCard(payment_method)
    }),
}

export const handleWebhook: Handler = async (request, response) => {
  const body = await readBody(request, 1_000_000)
  const event = await readWebhookEvent(body, String(request.headers['stripe-signature']))
  if (!event) throw new HttpError(400, 'This notice is not signed by the payment service.')
  const { object, id = '' } = event.data.object as { object: string; id?: string }
  const sync = async () => syncByType[object]?.(id)
  await syncQueue.run(sync).catch((error: Error) => {
    // Ignore missing records: they aren't ours, are drafts of invoices, or have been deleted since.
    if (error.cause !== 'resource_missing') throw error
  })
  return sendJson(request, response, { received: true })
}

/** Cancels unpaid orders after their deadline, because the payment service would accept payments for them forever. */
async function cancelExpiredPayments() {
  for (const { paymentIntent } of orders.list({ status: 'requires_payment_method' })) {
    const payment = paymentIntents.get(paymentIntent)
    if (payment?.expires_at && payment.expires_at * 1000 <= Date.now())
      await payments.cancel(payment, 'abandoned').catch((error) => logError('Cancelling an expired payment', error))
  }
}

const MINUTE = 60_000

/** Ends the payments and subscriptions that are due to end, and repeats cancellations that may not have reached the payment service. */
export async function cancelDuePayments() {
  endSubscriptionsOfFreeGroups()
  cancelOrphanedSubscriptions()
  await cancelExpiredPayments()
}

export const startExpiryChecks = () => setInterval(cancelDuePayments, MINUTE).unref()
