import {
  AddUserToGroup,
  addCardToCustomerAccount,
  CancelSubscriptionForGroupAtPeriodEnd,
  CreateCustomerOrder,
  CreateProduct,
  CreateStripeConnectedAccount,
  DeactivateAccount,
  DeleteCustomerCardSource,
  deleteProduct,
  GenerateConnectedAccountLoginLink,
  RetryInvoice,
} from 'qv-core/graphql/user/generated/mutations'
import { GetLoggedInCustomerCards, GetProductsForGroups, GetUserOrdersForGroup } from 'qv-core/graphql/user/generated/queries'
import Stripe from 'stripe'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { startServer } from '../http/server'
import { settings } from '../settings'
import { openDatabase } from '../store/database'
import { groups, memberships, pairId, users } from '../store/records'
import { ask } from '../testing/api'
import { hostedPayments } from './hostedPayments'
import { orders } from './order'
import { customerOf, merchantOf, merchants, paymentIntents, subscriptions } from './paymentRecords'
import { cancelDuePayments } from './paymentWebhook'
import { saleStatusOf } from './saleStatus'
import { TestVendor } from './testVendor'

vi.hoisted(() => Object.assign(process.env, { STRIPE_SECRET_KEY: 'sk_test_1', STRIPE_WEBHOOK_SECRET: 'whsec_1,whsec_2' }))

const vendor = new TestVendor()
let server: Awaited<ReturnType<typeof startServer>>

/** Sends a webhook like the payment service does: signed, often outdated, and sometimes repeated. */
async function sendWebhook(object: object, secret = 'whsec_1') {
  const payload = JSON.stringify({ id: 'evt_1', object: 'event', type: 'changed', data: { object } })
  const signature = Stripe.webhooks.generateTestHeaderString({ payload, secret })
  const headers = { 'Stripe-Signature': signature }
  return (await fetch(`http://localhost:${server.port}/api/payments/notices`, { method: 'POST', body: payload, headers })).status
}

const standingOf = (group: string, user: string) => memberships.get(pairId(group, user))?.standing
const productIn = async (groupId: string) => (await ask('anna', GetProductsForGroups, { groupId })).getProductsForGroup![0]!._id
async function order(who: string, groupId: string, more: object = {}) {
  const purchaseRequests = [{ productId: await productIn(groupId), quantity: 1, ...more }]
  return (await ask(who, CreateCustomerOrder, { input: { purchaseRequests }, allowDuplicatePurchases: false })).createOrder!
}
const bought = async (who: string, groupId: string) => (await ask(who, GetUserOrdersForGroup, { groupId })).getOrdersForUserForGroup!

beforeAll(async () => {
  openDatabase(':memory:')
  settings.paymentAccount!.url = await vendor.open()
  server = await startServer(0)
  for (const name of ['anna', 'ben', 'cleo'])
    users.insert({ _id: name, type: 'normal', email: `${name}@example.org`, profile: { full_name: name }, created: 0 })
  for (const [_id, subtype] of [
    ['picnic', 'event'],
    ['club', 'general'],
  ] as const) {
    const settings = { protectionLevel: 'public' } as const
    groups.insert({ _id, username: _id, subtype, profile: { full_name: _id }, settings, shelf: null, created: 0, active: 0 })
    memberships.insert({ _id: pairId(_id, 'anna'), group: _id, user: 'anna', standing: 'admin', since: 0 })
    const coupons = [{ name: 'Friends', code: 'FRIENDS', percentage: 0.15 }]
    const type = subtype === 'event' ? 'GROUP_MEMBERSHIP' : 'GROUP_SUBSCRIPTION'
    await ask('anna', CreateProduct, { input: { name: 'Entry', price: 1999, type, fulfillment: { groupId: _id }, coupons } })
  }
})
afterAll(async () => {
  await server.stop()
  vendor.close()
})

test('a group can sell once the payment service reports its account as complete', async () => {
  for (const groupId of ['picnic', 'club']) {
    const open = () => ask('anna', CreateStripeConnectedAccount, { input: { groupId, email: 'anna@example.org', country: 'US' } })
    const { onboardGroupConnectedAccount: link } = await open()
    expect(link!.url).toMatch(new RegExp(`/g/${groupId}\\?success=true$`))
    await open()
    const { _id } = merchantOf(groupId)!
    expect(saleStatusOf(undefined, groups.get(groupId)!).isSelling).toBe(false)
    const payload = structuredClone(vendor.get(_id))
    Object.assign(vendor.get(_id), { charges_enabled: true, payouts_enabled: true, details_submitted: true })
    // Webhooks about the groups' accounts are signed with another secret.
    expect(await sendWebhook(payload, 'whsec_2')).toBe(200)
    expect(saleStatusOf(undefined, groups.get(groupId)!).isSelling).toBe(true)
  }
  const { generateConnectedAccountLoginLink: page } = await ask('anna', GenerateConnectedAccountLoginLink, { groupId: 'club' })
  expect(page!.url).toContain('express')
})

test('a payment only counts when the payment service reports it, and only once', async () => {
  const { paymentIntent } = await order('ben', 'picnic', { quantity: 2, couponCode: 'friends' })
  const { id, client_secret } = paymentIntent!
  const { _id: destination } = merchantOf('picnic')!
  expect(vendor.get(id!)).toMatchObject({ amount: 3398, currency: 'usd', on_behalf_of: destination, transfer_data: { destination } })
  const simulated = await fetch(`http://localhost:${server.port}/api/payments/confirm`, {
    method: 'POST',
    body: JSON.stringify({ client_secret }),
  })
  expect(simulated.status).toBe(404)

  const before = structuredClone(vendor.get(id!))
  const [after] = vendor.pay(id!)
  expect(await sendWebhook(after!, 'whsec_forged')).toBe(400)
  expect(await bought('ben', 'picnic')).toEqual([])
  expect(await Promise.all([after!, before, after!].map((each) => sendWebhook(each)))).toEqual([200, 200, 200])
  const [paid] = await bought('ben', 'picnic')
  expect(paid!.productInstances).toHaveLength(2)
  expect(standingOf('picnic', 'ben')).toBe('member')
  // Webhooks about unknown records are ignored, since the same account may be used for other things.
  for (const object of ['payment_intent', 'invoice', 'charge']) expect(await sendWebhook({ id: 'other', object })).toBe(200)
})

test('a subscription starts at a discount, is renewed, fails, is paid again and ends', async () => {
  const { paymentIntent } = await order('ben', 'club', { couponCode: 'friends' })
  const other = await order('ben', 'club')
  expect([paymentIntent!.amount, other.paymentIntent!.amount]).toEqual([1699, 1999])
  // Webhooks may arrive in any order.
  for (const each of vendor.pay(paymentIntent!.id!).reverse()) await sendWebhook(each)
  expect(standingOf('club', 'ben')).toBe('member')
  // A buyer who started in two tabs pays only once.
  await vi.waitFor(() => expect(paymentIntents.get(other.paymentIntent!.id!)!.status).toBe('canceled'))

  const current = async () => (await bought('ben', 'club'))[0]!
  const { id } = (await current()).subscription!
  const invoicesOf = async () => (await current()).subscriptionInvoices!.results!.map(({ total, status }) => `${total} ${status}`).sort()
  const subscription = vendor.get(id!)
  subscription.status = 'past_due'
  const invoice = vendor.addInvoice(subscription, 1999)
  await sendWebhook(invoice)
  expect([(await current()).subscription!.status, await invoicesOf()]).toEqual(['past_due', ['1699 paid', '1999 open']])

  await expect(ask('ben', addCardToCustomerAccount, { token: 'tok_declined' })).rejects.toThrow('Your card was declined.')
  await ask('ben', addCardToCustomerAccount, { token: 'tok_1' })
  const [card] = (await ask('ben', GetLoggedInCustomerCards)).getLoggedInCustomerCards!.results!
  expect([card!.brand, customerOf('ben')!.default_source, subscription.default_payment_method]).toEqual(['Visa', card!.id, card!.id])
  const { retryInvoice } = await ask('ben', RetryInvoice, { invoiceId: invoice.id, paymentMethodId: card!.id! })
  for (const each of vendor.pay(retryInvoice!.payment_intent!.id!)) await sendWebhook(each)
  expect([(await current()).subscription!.status, await invoicesOf()]).toEqual(['active', ['1699 paid', '1999 paid']])
  await ask('ben', DeleteCustomerCardSource, { cardId: card!.id! })
  const { _id: customer, default_source } = customerOf('ben')!
  expect([default_source, vendor.cardsOf(customer)]).toEqual([null, []])

  await ask('ben', CancelSubscriptionForGroupAtPeriodEnd, { subscriptionId: id!, cancelAtPeriodEnd: true })
  expect(subscription.cancel_at_period_end).toBe(true)
  subscription.status = 'canceled'
  await sendWebhook(subscription)
  expect(standingOf('club', 'ben')).toBeUndefined()
})

test('simultaneous requests create only one merchant and one customer at the payment service', async () => {
  groups.insert({ ...groups.get('club')!, _id: 'choir', username: 'choir' })
  memberships.insert({ _id: pairId('choir', 'anna'), group: 'choir', user: 'anna', standing: 'admin', since: 0 })
  const input = { groupId: 'choir', email: 'anna@example.org', country: 'US' }
  const links = await Promise.all([1, 2].map(() => ask('anna', CreateStripeConnectedAccount, { input })))
  expect([merchants.count({ group: 'choir' }), links.length]).toEqual([1, 2])
  await Promise.all(['tok_1', 'tok_2'].map((token) => ask('anna', addCardToCustomerAccount, { token })))
  expect((await ask('anna', GetLoggedInCustomerCards)).getLoggedInCustomerCards!.results).toHaveLength(2)
})

test.each([
  ['has left the group', () => ask('cleo', AddUserToGroup, { groupId: 'club', userId: 'cleo', remove: true })],
  ['has deactivated their account', () => ask('cleo', DeactivateAccount, { userId: 'cleo' })],
])("a member who %s isn't charged again, even if the payment service didn't respond at first", async (_, leave) => {
  const { _id, paymentIntent } = await order('cleo', 'club')
  const subscription = vendor.get(orders.get(_id)!.subscription!)
  for (const each of vendor.pay(paymentIntent!.id!)) await sendWebhook(each)
  expect(standingOf('club', 'cleo')).toBe('member')
  await cancelDuePayments()
  vi.spyOn(console, 'error').mockReturnValue()
  const outage = vi.spyOn(hostedPayments, 'setCancelAtPeriodEnd').mockRejectedValueOnce(new Error('No answer'))
  await leave()
  outage.mockRestore()
  expect(subscription.cancel_at_period_end).toBeFalsy()
  await cancelDuePayments()
  await vi.waitFor(() => expect(subscription.cancel_at_period_end).toBe(true))
  users.update('cleo', { accountStatus: 'active' })
  subscription.status = 'canceled'
  await sendWebhook(subscription)
})

test.each(['picnic', 'club'])("a buyer for the %s who tries again isn't charged twice, even if the webhook is late", async (group) => {
  const { _id, paymentIntent } = await order('anna', group)
  vendor.pay(paymentIntent!.id!)
  await expect(order('anna', group)).rejects.toThrow('no need to pay again')
  expect((await bought('anna', group)).map((each) => each._id)).toEqual([_id])
})

test('unpaid orders are cancelled when a product is withdrawn, while paid ones are fulfilled', async () => {
  const [late, quick] = [await order('cleo', 'picnic'), await order('cleo', 'picnic')]
  vendor.pay(quick.paymentIntent!.id!)
  await ask('anna', deleteProduct, { productId: await productIn('picnic') })
  await vi.waitFor(() => expect(vendor.get(late.paymentIntent!.id!).status).toBe('canceled'))
  await vi.waitFor(async () => expect((await bought('cleo', 'picnic')).map(({ _id }) => _id)).toEqual([quick._id]))
  expect(subscriptions.list({ status: 'incomplete' })).toEqual([])
})
