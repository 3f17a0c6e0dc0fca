import type { KnownGroup } from '../../group/group'

export type Offer = NonNullable<KnownGroup['products']>[number]

/** Paid again every month, where a ticket is paid once. */
export const isSubscription = ({ type }: Pick<Offer, 'type'>) => type === 'GROUP_SUBSCRIPTION'

/** A code that the server has taken; one that is only typed counts for nothing. */
export interface AppliedCode {
  code: string
  percentage: number
}

/** What somebody is about to pay, at the server's price. */
export interface PlacedOrder {
  _id: string
  clientSecret: string
  product: Offer
  quantity: number
  amount: number
  /** What the screen said before; a price may have changed since. */
  expected: number
  /** Without the discount. */
  original: number
}
