import type { PurchaseRequestInput } from 'qv-core/graphql/generated/schemaTypes'
import { calculateOrderTotal } from 'qv-core/rules/money'
import { ensure } from '../errors'
import { spanOf } from '../event/sessions'
import { type GroupRecord, groups } from '../store/records'
import { checkCoupon, normalizeCode } from './coupons'
import { type ProductRecord, products } from './product'

const MAX_UNITS = 100
const MAX_AMOUNT = 99_999_900

interface Cart {
  group: GroupRecord
  requests: { product: ProductRecord; quantity: number; couponCode: string | null }[]
  amount: number
  subscription?: ProductRecord
  /** When the event ends, in ms, if the cart contains tickets for an event. */
  end?: number
}

/** Checks the cart and adds up its prices. The stored prices count, because the buyer may see outdated ones. */
export function readCart(sent: readonly PurchaseRequestInput[]): Cart {
  let amount = 0
  const requests = sent.map(({ productId, quantity, couponCode }) => {
    const product = products.get(productId)
    ensure(product && !product.isWithdrawn, 'This is no longer for sale.')
    ensure(quantity >= 1 && quantity <= MAX_UNITS, `Please choose between 1 and ${MAX_UNITS}.`)
    const code = normalizeCode(couponCode) || null
    const { valid, message, coupon } = code ? checkCoupon(product, code) : { valid: true }
    ensure(valid, message ?? '')
    amount += calculateOrderTotal(product.price, quantity, coupon?.percentage)
    return { product, quantity, couponCode: code }
  })
  const group = groups.get(requests[0]?.product.group)
  ensure(group, 'Your cart is empty.')
  ensure(
    requests.every(({ product }) => product.group === group._id && product.currency === requests[0]?.product.currency),
    'Please buy from one group at a time.',
  )
  ensure(amount <= MAX_AMOUNT, 'This order is too large.')
  const event = group.eventOverviewDetails
  const end = group.subtype === 'event' && event ? spanOf(event)?.end : undefined
  ensure(!end || end > Date.now(), 'This event is over.')
  const subscription = requests.find(({ product }) => product.type === 'GROUP_SUBSCRIPTION')
  ensure(
    !subscription || (requests.length === 1 && subscription.quantity === 1),
    'A subscription has to be bought on its own, and only once.',
  )
  return { group, requests, amount, subscription: subscription?.product, end }
}
