import type { CustomerDetailsInput, CustomerOrderInput } from 'qv-core/graphql/generated/schemaTypes'
import { demandFreeEmail, demandFreePhone, emailAddress, openAccount, personName, usernameFrom } from '../account/accounts'
import { demandPassword, hashPassword } from '../account/password'
import { phoneNumber } from '../account/phoneCodes'
import { wayIn } from '../group/groupActions'
import { demandNoHero } from '../group/joining'
import { type GroupRecord, type UserRecord, users } from '../records'
import { demand } from '../refusal'
import { belongsToGroup, isPutOut, type Viewer } from '../rights'
import { transaction } from '../store/database'
import { moment } from '../store/moment'
import { readCart } from './cart'
import { type OrderRecord, orders } from './order'
import { merchantOf } from './paymentRecords'
import { payments } from './payments'
import { runningSubscription, saleOf } from './sale'

/** Opened by an order that has come to nothing so far: nobody has a login, a ticket or a payment to lose in it. */
const isUnfinished = ({ _id, accountStatus }: UserRecord) =>
  accountStatus === 'invited' && orders.first({ user: _id }) !== undefined && !orders.first({ user: _id, status: 'succeeded' })

/** The account of a visitor who buys. Without a password it waits until he claims it, with a link that comes when he has paid. */
function openGuestAccount({ name, email, phone }: CustomerDetailsInput, password: string | null): UserRecord {
  const address = emailAddress(email)
  const full_name = personName(name)
  demand(full_name, 'Name is required')
  const begun = address && !password ? users.first({ email: address }) : undefined
  // He went back to his cart, or comes again after a declined card.
  if (begun && isUnfinished(begun)) return users.update(begun._id, { profile: { ...begun.profile, full_name } })
  demandFreeEmail(address)
  if (phone) demandFreePhone(phoneNumber(phone))
  return openAccount({
    type: 'normal',
    accountStatus: password ? 'active' : 'invited',
    username: usernameFrom(full_name),
    email: address,
    password,
    profile: { full_name },
  })
}

function demandMayBuy(user: UserRecord, group: GroupRecord, mayOwnAlready: boolean) {
  demandNoHero(user)
  const { sells, takesMoney, owns } = saleOf(user, group)
  demand(sells && takesMoney, 'This group sells nothing at the moment.')
  demand(mayOwnAlready || !owns, 'You have bought this already.')
  demand(
    (owns && !isPutOut(user, group)) || belongsToGroup(user, group) || wayIn(user, group) === 'purchaseAccess',
    'Only people whom this group has invited can buy here.',
  )
}

export async function placeOrder(
  viewer: Viewer,
  { customerDetails, purchaseRequests }: CustomerOrderInput,
  mayOwnAlready: boolean,
): Promise<OrderRecord> {
  const { group, requests, amount, subscription, end } = readCart(purchaseRequests)
  const details = customerDetails ?? {}
  if (!viewer && details.password) demandPassword(details.password)
  const password = !viewer && details.password ? await hashPassword(details.password) : null
  const buyer = transaction(() => {
    const user = viewer ?? openGuestAccount(details, password)
    demandMayBuy(user, group, mayOwnAlready)
    demand(!subscription || !runningSubscription(user._id, group._id), 'You have subscribed already.')
    return user
  })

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

  const created = Date.parse(moment())
  try {
    return transaction(() => {
      // While the service was asked, the event may have been called off, or its price changed.
      const now = readCart(purchaseRequests)
      demand(now.amount === amount, 'The price has just changed. Please look at it again.')
      demandMayBuy(buyer, now.group, mayOwnAlready)
      return orders.insert({
        user: buyer._id,
        group: group._id,
        purchaseRequests: requests.map(({ product, ...request }) => ({ product: product._id, ...request })),
        paymentIntent: sale.paymentIntent._id,
        subscription: sale.subscription?._id ?? null,
        mayRepeat: mayOwnAlready,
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
