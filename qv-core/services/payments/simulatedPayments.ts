import { serverUrl } from 'qv-core/client/serverAddress'
import { CardError, type PaymentClient } from './paymentClient'
import { spaceCardNumber, writeExpiry } from './typedDigits'

async function call(path: 'token' | 'confirm', body: object): Promise<{ token?: { id: string } }> {
  const response = await fetch(serverUrl(`api/payments/${path}`), {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify(body),
  })
  const reply = await response.json()
  if (!response.ok) throw new CardError(reply.message)
  return reply
}

const confirm = async (client_secret: string, payment_method: string) => void (await call('confirm', { client_secret, payment_method }))

function addField(place: HTMLElement, label: string, autocomplete: AutoFill, write: (text: string) => string, hear: () => void) {
  const input = document.createElement('input')
  Object.assign(input, { className: 'text-field', placeholder: label, ariaLabel: label, inputMode: 'numeric', autocomplete })
  input.addEventListener('focus', hear)
  input.addEventListener('input', () => {
    hear()
    // When the user edits in the middle, reformatting would move the cursor to the end.
    if (input.selectionStart === input.value.length) input.value = write(input.value)
  })
  place.replaceChildren(input)
  return input
}

/** Simulates the payment service with the help of our own server. No money is charged. */
export const simulatedPayments: PaymentClient = {
  showCardFields(places, report) {
    const hear = () => report(undefined)
    const number = addField(places.number, 'Card Number', 'cc-number', spaceCardNumber, hear)
    const expiry = addField(places.expiry, 'MM/YY', 'cc-exp', writeExpiry, hear)
    const cvc = addField(places.cvc, 'CVC', 'cc-csc', (text) => text.replace(/\D/g, '').slice(0, 4), hear)

    async function createToken() {
      const [exp_month, exp_year] = writeExpiry(expiry.value).split('/')
      return (await call('token', { number: number.value, exp_month, exp_year, cvc: cvc.value })).token!.id
    }
    return {
      createToken,
      pay: async (clientSecret) => confirm(clientSecret, await createToken()),
      remove: () => [number, expiry, cvc].forEach((input) => void input.remove()),
    }
  },
  payWithSavedCard: confirm,
}
