import { completeMerchant } from '../commerce/merchantPage'
import { orders } from '../commerce/order'
import { paymentIntents } from '../commerce/paymentRecords'
import { payments } from '../commerce/payments'
import { productsOf } from '../commerce/product'
import { confirmPayment, saveTypedCard } from '../commerce/simulatedBilling'
import { groupNamed } from './groups'
import { runAs } from './timeline'

/** Sets up what the pottery sells: its membership, and a first day at the wheel. */
export async function openShop() {
  const group = groupNamed('kiln-house')
  completeMerchant(await payments.saveMerchant(group._id, { email: 'samuel@greenvalley.example', country: 'US' }))
  const createProduct = (name: string, price: number, type: string, description: string) =>
    runAs('samuel', 'createProduct', { input: { name, price, type, description, fulfillment: { groupId: group._id } } })
  createProduct('A day at the wheel', 1800, 'GROUP_MEMBERSHIP', 'Clay, glaze and one firing. Bring an apron.')
  createProduct('A key of your own', 2400, 'GROUP_SUBSCRIPTION', 'Come whenever you like, month by month.')

  const [day] = productsOf(group)
  const { _id } = await runAs('yusuf', 'createOrder', { input: { purchaseRequests: [{ productId: day!._id, quantity: 1 }] } })
  const card = saveTypedCard({ number: '4242424242424242', exp_month: 12, exp_year: 2040, cvc: '123' })
  confirmPayment(paymentIntents.get(orders.get(_id)?.paymentIntent)!.client_secret, card)
}
