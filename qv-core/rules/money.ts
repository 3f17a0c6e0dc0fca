// Amounts are whole cents. The client shows and the server charges the price that is calculated here.

/** The payment service doesn't accept smaller amounts. */
const MIN_DISCOUNTED = 50

export const formatDollars = (cents: number) => (cents / 100).toFixed(2)

/** The total in cents. `discount` is a fraction from 0 to 1. */
export function calculateOrderTotal(price: number, quantity: number, discount?: number | null): number {
  const total = price * quantity
  if (!discount || !total) return total
  // Rounded like the displayed amount, so that the charge never differs from it by a cent.
  return Math.round(Number(formatDollars(Math.max(total - total * discount, MIN_DISCOUNTED))) * 100)
}

/** Brands as the payment service names them on saved cards. */
export const CardBrand = {
  AMERICAN_EXPRESS: 'American Express',
  DISCOVER: 'Discover',
  MASTERCARD: 'MasterCard',
  VISA: 'Visa',
  DINERS_CLUB: 'Diners Club',
  JCB: 'JCB',
  UNION_PAY: 'UnionPay',
} as const

/** Shown when the price changes or the item is no longer on sale while the user is paying. */
export const PAYMENT_CLOSED = 'This payment has expired. The price may have changed, so please go back and continue from there.'
