import { readJson, sendJson } from '../http/body'
import type { Handler } from '../http/handler'
import { confirmPayment, saveTypedCard } from './simulatedBilling'

// If payments are simulated, the browser calls these endpoints instead of the payment service.

const text = (value: unknown) => (typeof value === 'string' ? value : '')

export const createCardToken: Handler = async (request, response) =>
  sendJson(request, response, { token: { id: saveTypedCard(await readJson(request, 10_000)) } })

export const confirmCardPayment: Handler = async (request, response) => {
  const { client_secret, payment_method } = await readJson(request, 10_000)
  confirmPayment(text(client_secret), text(payment_method))
  return sendJson(request, response, { status: 'succeeded' })
}
