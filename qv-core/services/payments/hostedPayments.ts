import { PAYMENT_CLOSED } from 'qv-core/rules/money'
import { CardError, type PaymentClient } from './paymentClient'

interface VendorError {
  message?: string
  payment_intent?: { status: string }
}

interface CardField {
  mount(container: HTMLElement): void
  on(event: 'change' | 'focus', listener: (change?: { error?: VendorError }) => void): void
  destroy(): void
}

/** The part of the payment service's script that we use. */
interface Vendor {
  elements(): { create(kind: 'cardNumber' | 'cardExpiry' | 'cardCvc', options: object): CardField }
  createToken(field: CardField): Promise<{ token?: { id: string }; error?: VendorError }>
  confirmCardPayment(clientSecret: string, payment: { payment_method: string | { card: CardField } }): Promise<{ error?: VendorError }>
}

const STYLE = {
  base: { color: '#4e525a', fontSize: '16px', fontFamily: 'Roboto, sans-serif', '::placeholder': { color: '#667180' } },
  invalid: { color: '#fa755a', iconColor: '#fa755a' },
}

function loadVendor(key: string): Promise<Vendor> {
  return new Promise((resolve, reject) => {
    const script = document.createElement('script')
    script.src = 'https://js.stripe.com/v3/'
    script.async = true
    script.onload = () => resolve((window as typeof window & { Stripe: (key: string) => Vendor }).Stripe(key))
    script.onerror = () => reject(new Error('The payment service cannot be reached.'))
    document.head.append(script)
  })
}

const toCardError = (error: VendorError) => new CardError(error.message ?? 'Your card could not be used.')

/** Uses the payment service's own card fields. */
export async function openHostedPayments(key: string): Promise<PaymentClient> {
  const vendor = await loadVendor(key)

  async function confirm(clientSecret: string, payment_method: string | { card: CardField }) {
    const { error } = await vendor.confirmCardPayment(clientSecret, { payment_method })
    // If an earlier attempt succeeded but its response was lost, the error contains the successful payment.
    const status = error?.payment_intent?.status
    if (status === 'canceled') throw new CardError(PAYMENT_CLOSED)
    if (error && status !== 'succeeded') throw toCardError(error)
  }

  return {
    showCardFields({ number, expiry, cvc }, report) {
      const elements = vendor.elements()
      const cardNumber = elements.create('cardNumber', { style: STYLE, showIcon: true, iconStyle: 'solid', placeholder: 'Card Number' })
      const cardExpiry = elements.create('cardExpiry', { style: STYLE, placeholder: 'MM/YY' })
      const cardCvc = elements.create('cardCvc', { style: STYLE })
      const fields = [cardNumber, cardExpiry, cardCvc]
      for (const [index, container] of [number, expiry, cvc].entries()) {
        fields[index]!.mount(container)
        fields[index]!.on('focus', () => report(undefined))
        fields[index]!.on('change', (change) => report(change?.error?.message))
      }
      return {
        async createToken() {
          const { token, error } = await vendor.createToken(cardNumber)
          if (!token) throw toCardError(error ?? {})
          return token.id
        },
        pay: (clientSecret) => confirm(clientSecret, { card: cardNumber }),
        remove: () => fields.forEach((field) => void field.destroy()),
      }
    },
    payWithSavedCard: confirm,
  }
}
