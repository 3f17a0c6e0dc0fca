// Money is whole cents. What a purchase costs is reckoned here for the buyer's screen and for the server that charges it.

const MIN_DISCOUNTED = 50

export const formatDollars = (cents: number) => (cents / 100).toFixed(2)

/** What a purchase costs, in cents; `discount` is the part taken off. */
export function calculateOrderTotal(price: number, quantity: number, discount?: number | null): number {
  const whole = price * quantity
  if (!discount || !whole) return whole
  // Rounded as a screen writes it, so that nobody pays another cent than he saw.
  return Math.round(Number(formatDollars(Math.max(whole - whole * discount, MIN_DISCOUNTED))) * 100)
}

/** Whose card it is, as saved cards name it. */
export const CardBrand = {
  AMERICAN_EXPRESS: 'American Express',
  DISCOVER: 'Discover',
  MASTERCARD: 'MasterCard',
  VISA: 'Visa',
  DINERS_CLUB: 'Diners Club',
  JCB: 'JCB',
  UNION_PAY: 'UnionPay',
} as const

/** Said to somebody who is about to pay when the price changes, or what he buys is no longer for sale. */
export const PAYMENT_CLOSED = 'This payment has expired. The price may have changed, so please go back and continue from there.'
