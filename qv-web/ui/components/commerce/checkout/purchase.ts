import type { GroupDetails } from '../../group/group'

export type Offer = NonNullable<GroupDetails['products']>[number]

/** Subscriptions are paid monthly, tickets only once. */
export const isSubscription = ({ type }: Pick<Offer, 'type'>) => type === 'GROUP_SUBSCRIPTION'

/** A discount code that the server has accepted. */
export interface AppliedCode {
  code: string
  percentage: number
}

/** An order with the price that the server has set. */
export interface PlacedOrder {
  _id: string
  /** Placed without an account. Even if the buyer logs in before paying, in another tab, the order belongs to the guest. */
  isGuest: boolean
  clientSecret: string
  product: Offer
  quantity: number
  amount: number
  /** The price that was displayed before. It may have changed since. */
  expected: number
  /** The price without the discount. */
  original: number
}
