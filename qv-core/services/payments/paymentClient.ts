import { APP_CONFIG, IS_LOCALHOST } from 'qv-core/config/appConfig'

/** A card was rejected. The message is shown to the user. */
export class CardError extends Error {}

/** The elements into which the payment service inserts its fields. Our code never sees what is typed there. */
export interface CardFieldContainers {
  number: HTMLElement
  expiry: HTMLElement
  cvc: HTMLElement
}

/** A card that is being entered. Its methods reject with a `CardError` if the card isn't accepted. */
export interface TypedCard {
  /** Returns a token with which the server can save the card. */
  createToken(): Promise<string>
  pay(clientSecret: string): Promise<void>
  remove(): void
}

export interface PaymentClient {
  /** `report` is called with each problem found while typing, and with undefined when it is solved. */
  showCardFields(containers: CardFieldContainers, report: (error: string | undefined) => void): TypedCard
  payWithSavedCard(clientSecret: string, cardId: string): Promise<void>
}

/** Simulated payments only exist on a developer's machine. Anywhere else our own fields must never ask for card numbers. */
export const canTakeCards = () => IS_LOCALHOST || Boolean(APP_CONFIG.public.stripe?.client_api_key)

let loading: Promise<PaymentClient> | undefined

/** Uses the payment service if its key is configured, and simulated payments on this page's server otherwise. */
export function loadPaymentClient(): Promise<PaymentClient> {
  const key = APP_CONFIG.public.stripe?.client_api_key
  if (!canTakeCards()) return Promise.reject(new Error('This site has no account with a payment service'))
  loading ??= (
    key
      ? import('./hostedPayments').then(({ openHostedPayments }) => openHostedPayments(key))
      : import('./simulatedPayments').then(({ simulatedPayments }) => simulatedPayments)
  ).catch((error) => {
    loading = undefined
    throw error
  })
  return loading
}
