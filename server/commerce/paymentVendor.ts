import type { Stripe } from 'stripe'
import { UserError } from '../errors'
import { settings } from '../settings'

async function connect() {
  const { Stripe } = await import('stripe')
  const { key, url } = settings.paymentAccount!
  const { protocol, hostname, port } = new URL(url)
  const isUnencrypted = protocol === 'http:'
  return new Stripe(key, {
    host: hostname,
    port: port || (isUnencrypted ? 80 : 443),
    protocol: isUnencrypted ? 'http' : 'https',
    timeout: 20_000,
    maxNetworkRetries: 2,
    telemetry: false,
  })
}

let connection: Promise<Stripe> | undefined

function vendor(): Promise<Stripe> {
  connection ??= connect()
  return connection
}

/** Calls the payment service. Its messages about a card are shown to the user, while other errors are only logged. */
export async function callVendor<Result>(request: (vendor: Stripe) => Promise<Result>): Promise<Result> {
  try {
    return await request(await vendor())
  } catch (error) {
    const { type, message, code } = error as { type?: string; message: string; code?: string }
    throw type === 'StripeCardError' ? new UserError(message) : new Error(`The payment service responded: ${message}`, { cause: code })
  }
}

/** The event in a webhook, or undefined if the payment service hasn't signed it. */
export async function readWebhookEvent(body: Buffer, signature: string): Promise<Stripe.Event | undefined> {
  const { webhooks } = await vendor()
  // Webhooks about the groups' accounts are signed with another secret.
  for (const secret of settings.paymentAccount!.secrets)
    try {
      return webhooks.constructEvent(body, signature, secret)
    } catch {
      // Try the next secret.
    }
  return undefined
}
