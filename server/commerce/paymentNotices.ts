import { HttpError, readBody, sendJson } from '../http/exchange'
import type { Handler } from '../http/handler'
import { inTurn } from '../inTurn'
import { logError } from '../log'
import { endForgottenSubscriptions } from './closeShop'
import { bringInvoice, bringPayment, hostedPayments } from './hostedPayments'
import { keepCard, keepCustomer, keepMerchant, keepSubscription } from './hostedRecords'
import { orders } from './order'
import { customers, invoices, merchants, paymentIntents, subscriptions } from './paymentRecords'
import { askVendor, readNotice } from './paymentVendor'

/**
 * A notice only says what has changed. How it is now is asked for, one after the other: so it doesn't matter which comes
 * first, or twice. The account may have other business too, which isn't ours.
 */
const bring: Record<string, (id: string) => Promise<unknown> | undefined> = {
  payment_intent(id) {
    const invoice = invoices.first({ payment_intent: id })
    if (invoice) return bringInvoice(invoice._id)
    return paymentIntents.get(id) && bringPayment(id)
  },
  invoice: bringInvoice,
  subscription: (id) => subscriptions.get(id) && askVendor(async (vendor) => keepSubscription(await vendor.subscriptions.retrieve(id))),
  customer(id) {
    const known = customers.get(id)
    if (!known) return undefined
    return askVendor(async (vendor) => {
      const customer = await vendor.customers.retrieve(id)
      if (!customer.deleted) keepCustomer(customer, known.user)
    })
  },
  account(id) {
    const known = merchants.get(id)
    return known && askVendor(async (vendor) => keepMerchant(await vendor.accounts.retrieve(id), known.group))
  },
  setup_intent: (id) =>
    askVendor(async (vendor) => {
      const { status, payment_method } = await vendor.setupIntents.retrieve(id, { expand: ['payment_method'] })
      if (status !== 'succeeded' || typeof payment_method !== 'object' || !payment_method) return
      if (customers.get(String(payment_method.customer))) keepCard(payment_method)
    }),
}

const oneByOne = inTurn(1)

export const hearNotice: Handler = async (request, response) => {
  const body = await readBody(request, 1_000_000)
  const notice = await readNotice(body, String(request.headers['stripe-signature']))
  if (!notice) throw new HttpError(400, 'This notice is not signed by the payment service.')
  const { object, id = '' } = notice.data.object as { object: string; id?: string }
  await oneByOne(async () => bring[object]?.(id)).catch((error: Error) => {
    // A group's own business, the draft of an invoice, or what has been deleted since.
    if (error.cause !== 'resource_missing') throw error
  })
  return sendJson(request, response, { received: true })
}

/** What nobody may pay any more. The service itself would take it for ever. */
async function endExpired() {
  for (const { paymentIntent } of orders.list({ status: 'requires_payment_method' })) {
    const payment = paymentIntents.get(paymentIntent)
    if (payment?.expires_at && payment.expires_at * 1000 <= Date.now())
      await hostedPayments.cancel(payment, 'abandoned').catch((error) => logError('The end of an unpaid order', error))
  }
}

const MINUTE = 60_000

/** What the service should have been told, and perhaps wasn't. */
export async function catchUp() {
  endForgottenSubscriptions()
  await endExpired()
}

export const followExpiry = () => setInterval(catchUp, MINUTE).unref()
