import type { PurchaseRequestInput } from 'qv-core/graphql/generated/schemaTypes'
import { calculateOrderTotal } from 'qv-core/rules/money'
import { type GroupRecord, groups } from '../records'
import { demand } from '../refusal'
import { spanOf } from '../timeAndPlace'
import { checkCoupon, codeFrom } from './coupons'
import { type ProductRecord, products } from './product'

const MOST_UNITS = 100
const LARGEST = 99_999_900

interface Cart {
  group: GroupRecord
  requests: { product: ProductRecord; quantity: number; couponCode: string | null }[]
  amount: number
  subscription?: ProductRecord
  /** When the event is over to which these are tickets. */
  end?: number
}

/** What somebody wants to buy, at our own prices. */
export function readCart(sent: readonly PurchaseRequestInput[]): Cart {
  let amount = 0
  const requests = sent.map(({ productId, quantity, couponCode }) => {
    const product = products.get(productId)
    demand(product && !product.isWithdrawn, 'This is no longer for sale.')
    demand(quantity >= 1 && quantity <= MOST_UNITS, `Please choose between 1 and ${MOST_UNITS}.`)
    const code = codeFrom(couponCode) || null
    const { valid, message, coupon } = code ? checkCoupon(product, code) : { valid: true }
    demand(valid, message ?? '')
    amount += calculateOrderTotal(product.price, quantity, coupon?.percentage)
    return { product, quantity, couponCode: code }
  })
  const group = groups.get(requests[0]?.product.group)
  demand(group, 'Your cart is empty.')
  demand(
    requests.every(({ product }) => product.group === group._id && product.currency === requests[0]?.product.currency),
    'Please buy from one group at a time.',
  )
  demand(amount <= LARGEST, 'This order is too large.')
  const event = group.eventOverviewDetails
  const end = group.subtype === 'event' && event ? spanOf(event)?.end : undefined
  demand(!end || end > Date.now(), 'This event is over.')
  const subscription = requests.find(({ product }) => product.type === 'GROUP_SUBSCRIPTION')
  demand(!subscription || (requests.length === 1 && subscription.quantity === 1), 'A subscription is bought alone, and once.')
  return { group, requests, amount, subscription: subscription?.product, end }
}
