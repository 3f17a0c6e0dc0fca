import type { CustomerDetailsInput, CustomerOrderInput } from 'qv-core/graphql/generated/schemaTypes'
import {
  claimEmail,
  createAccount,
  ensureEmailAvailable,
  ensurePhoneAvailable,
  normalizeEmail,
  personName,
  usernameFrom,
} from '../account/accounts'
import { ensureValidPassword, hashPassword } from '../account/password'
import { normalizePhone } from '../account/phoneCodes'
import { ensure } from '../errors'
import { ensureNotGuest, ensureNotHero } from '../group/joining'
import { isGroupMember, isRemovedFrom, joinAction, type Viewer } from '../permissions'
import { transaction } from '../store/database'
import { type GroupRecord, type UserRecord, users } from '../store/records'
import { timestamp } from '../store/timestamp'
import { readCart } from './cart'
import { hasNeverPaid, type OrderRecord, orders } from './order'
import { merchantOf, paymentIntents } from './paymentRecords'
import { payments } from './payments'
import { runningSubscription, saleStatusOf } from './saleStatus'

/**
 * The account of a visitor who buys something. Visitors who choose no password claim the account later, with a link that they get after the
 * payment.
 */
function openGuestAccount({ name, email, phone }: CustomerDetailsInput, password: string | null): UserRecord {
  const address = normalizeEmail(email)
  const full_name = personName(name)
  ensure(full_name, 'Name is required')
  const earlierAccount = address && !password ? users.first({ email: address }) : undefined
  // Use the same account again if the buyer went back to the cart, or returns after their card was declined.
  if (earlierAccount && hasNeverPaid(earlierAccount))
    return users.update(earlierAccount._id, { profile: { ...earlierAccount.profile, full_name } })
  // The buyer hasn't proved yet that the address is theirs, so an account that logs in with it keeps it.
  if (users.first({ email: address ?? '' })?.password) ensureEmailAvailable(address)
  else claimEmail(address)
  if (phone) ensurePhoneAvailable(phone)
  return createAccount({
    type: 'normal',
    accountStatus: password ? 'active' : 'invited',
    username: usernameFrom(full_name),
    email: address,
    password,
    profile: { full_name },
  })
}

function ensureCanBuy(user: UserRecord, group: GroupRecord, allowsDuplicates: boolean) {
  ensureNotHero(user)
  ensureNotGuest(user)
  const { isSelling, canPayNow, hasPurchase } = saleStatusOf(user, group)
  ensure(isSelling && canPayNow, 'This group sells nothing at the moment.')
  ensure(allowsDuplicates || !hasPurchase, 'You have already bought this.')
  ensure(
    (hasPurchase && !isRemovedFrom(user, group)) || isGroupMember(user, group) || joinAction(user, group) === 'purchaseAccess',
    'Only people whom this group has invited can buy here.',
  )
}

/** Until the webhook about a payment arrives, its order looks unpaid. A buyer who tries again must not pay twice. */
async function ensureNotPaidYet(user: UserRecord, group: GroupRecord) {
  for (const { paymentIntent } of orders.list({ user: user._id, group: group._id, status: 'requires_payment_method' })) {
    const { status } = await payments.refresh(paymentIntents.get(paymentIntent)!)
    ensure(status !== 'succeeded', 'Your payment has gone through, so there is no need to pay again.')
  }
}

export async function placeOrder(
  viewer: Viewer,
  { customerDetails, purchaseRequests }: CustomerOrderInput,
  allowsDuplicates: boolean,
): Promise<OrderRecord> {
  const { group, requests, amount, subscription, end } = readCart(purchaseRequests)
  const details = { ...customerDetails, phone: customerDetails?.phone && normalizePhone(customerDetails.phone) }
  if (!viewer && details.password) ensureValidPassword(details.password)
  const password = !viewer && details.password ? await hashPassword(details.password) : null
  const buyer = transaction(() => {
    const user = viewer ?? openGuestAccount(details, password)
    ensureCanBuy(user, group, allowsDuplicates)
    ensure(!subscription || !runningSubscription(user._id, group._id), 'You have already subscribed.')
    return user
  })
  await ensureNotPaidYet(buyer, group)

  const { name, email, phone } = details
  const customer = await payments.saveCustomer(buyer, {
    name: name || buyer.profile.full_name,
    email: email || buyer.email,
    phone: phone || buyer.phone,
  })
  const description = requests.map(({ product, quantity }) => (quantity > 1 ? `${quantity} × ${product.name}` : product.name)).join(', ')
  const bill = {
    merchant: merchantOf(group._id)!,
    customer,
    amount,
    currency: requests[0]!.product.currency,
    description,
    expires_at: end && Math.floor(end / 1000),
  }
  const sale = subscription
    ? await payments.subscribe(bill, subscription.price)
    : { subscription: null, paymentIntent: await payments.charge(bill) }

  const created = Date.parse(timestamp())
  try {
    return transaction(() => {
      // The event may have been cancelled or its price changed while the payment service was called.
      const currentCart = readCart(purchaseRequests)
      ensure(currentCart.amount === amount, 'The price has just changed. Please look at it again.')
      ensureCanBuy(buyer, currentCart.group, allowsDuplicates)
      return orders.insert({
        user: buyer._id,
        group: group._id,
        purchaseRequests: requests.map(({ product, ...request }) => ({ product: product._id, ...request })),
        paymentIntent: sale.paymentIntent._id,
        subscription: sale.subscription?._id ?? null,
        mayRepeat: allowsDuplicates,
        status: sale.paymentIntent.status,
        created,
        updated: created,
      })
    })
  } catch (error) {
    await payments.cancel(sale.paymentIntent, 'abandoned')
    throw error
  }
}
