import type { CouponValidation } from 'qv-core/graphql/generated/schemaTypes'
import { limitGuesses } from '../limits/rateLimits'
import type { ProductRecord } from './product'

export const normalizeCode = (text: string | null | undefined) => text?.trim().toUpperCase() ?? ''

/** Whether a code lowers the price of a product, and the message for the buyer if it doesn't. */
export function checkCoupon(product: ProductRecord | undefined, input: string): CouponValidation {
  const coupon = limitGuesses(input, () => product?.coupons.find(({ code }) => code === normalizeCode(input)))
  if (!coupon) return { valid: false, message: "This discount code isn't valid." }
  if (coupon.expiration && Date.parse(coupon.expiration) < Date.now()) return { valid: false, message: 'This discount code has expired.' }
  return { valid: true, coupon }
}
