import { APP_CONFIG, IS_LOCALHOST } from 'qv-core/config/appConfig'

/** Why a card wasn't taken, in words for its owner. */
export class CardError extends Error {}

/** Where the service puts its fields. What is typed there is never ours to see. */
export interface CardPlaces {
  number: HTMLElement
  expiry: HTMLElement
  cvc: HTMLElement
}

/** A card that is being typed in. What it can't do, it refuses with a `CardError`. */
export interface TypedCard {
  /** Stands for the card when the server is asked to keep it. */
  createToken(): Promise<string>
  pay(clientSecret: string): Promise<void>
  remove(): void
}

export interface PaymentClient {
  /** `report` hears what is wrong with the card while it is typed, and that it no longer is. */
  showCardFields(places: CardPlaces, report: (fault: string | undefined) => void): TypedCard
  payWithSavedCard(clientSecret: string, cardId: string): Promise<void>
}

/** What is played exists on one's own machine alone: nowhere else do we ask for a card ourselves. */
export const canTakeCards = () => IS_LOCALHOST || Boolean(APP_CONFIG.public.stripe?.client_api_key)

let loading: Promise<PaymentClient> | undefined

/** The payment service when its key is configured, else the one that the server of this page plays. */
export function loadPaymentClient(): Promise<PaymentClient> {
  const key = APP_CONFIG.public.stripe?.client_api_key
  if (!canTakeCards()) return Promise.reject(new Error('This site has no account at a payment service'))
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
