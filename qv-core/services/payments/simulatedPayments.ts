import { serverUrl } from 'qv-core/client/serverUrl'
import { formatCardNumber, formatExpiry } from './cardFormats'
import { CardError, type PaymentClient } from './paymentClient'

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

function addField(container: HTMLElement, label: string, autocomplete: AutoFill, format: (text: string) => string, onEdit: () => void) {
  const input = document.createElement('input')
  Object.assign(input, { className: 'text-field', placeholder: label, ariaLabel: label, inputMode: 'numeric', autocomplete })
  input.addEventListener('focus', onEdit)
  input.addEventListener('input', () => {
    onEdit()
    // When the user edits in the middle, reformatting would move the cursor to the end.
    if (input.selectionStart === input.value.length) input.value = format(input.value)
  })
  container.replaceChildren(input)
  return input
}

/** Simulates the payment service with the help of our own server. No money is charged. */
export const simulatedPayments: PaymentClient = {
  showCardFields(containers, report) {
    const clearError = () => report(undefined)
    const number = addField(containers.number, 'Card Number', 'cc-number', formatCardNumber, clearError)
    const expiry = addField(containers.expiry, 'MM/YY', 'cc-exp', formatExpiry, clearError)
    const cvc = addField(containers.cvc, 'CVC', 'cc-csc', (text) => text.replace(/\D/g, '').slice(0, 4), clearError)

    async function createToken() {
      const [exp_month, exp_year] = formatExpiry(expiry.value).split('/')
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
