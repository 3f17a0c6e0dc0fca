import type { Stripe } from 'stripe'
import { UserError } from '../errors'
import { settings } from '../settings'

async function connect() {
  const { Stripe } = await import('stripe')
  const { key, url } = settings.paymentAccount!
  const { protocol, hostname, port } = new URL(url)
  const isOpen = protocol === 'http:'
  return new Stripe(key, {
    host: hostname,
    port: port || (isOpen ? 80 : 443),
    protocol: isOpen ? 'http' : 'https',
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

/** Asks the payment service. What it says about a card is for the card's owner; of anything else its sentence is enough for the log. */
export async function callVendor<Answer>(question: (vendor: Stripe) => Promise<Answer>): Promise<Answer> {
  try {
    return await question(await vendor())
  } catch (error) {
    const { type, message, code } = error as { type?: string; message: string; code?: string }
    throw type === 'StripeCardError' ? new UserError(message) : new Error(`The payment service answers: ${message}`, { cause: code })
  }
}

/** What the service tells us by itself; nothing when somebody else does. */
export async function readWebhookEvent(body: Buffer, signature: string): Promise<Stripe.Event | undefined> {
  const { webhooks } = await vendor()
  // Notices of the groups' own accounts are signed with another secret.
  for (const secret of settings.paymentAccount!.secrets)
    try {
      return webhooks.constructEvent(body, signature, secret)
    } catch {
      // Perhaps with the next.
    }
  return undefined
}
