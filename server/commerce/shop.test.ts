import { AddUserToMessageThread } from 'qv-core/graphql/message/generated/mutations'
import {
  AddUserToGroup,
  addCardToCustomerAccount,
  BulkInviteUsersByEmail,
  CancelSubscriptionForGroupAtPeriodEnd,
  ClaimTicket,
  CreateCustomerOrder,
  type CreateCustomerOrderMutationVariables,
  CreateProduct,
  CreateStripeConnectedAccount,
  CreateUser,
  DeactivateAccount,
  DeleteCustomerCardSource,
  deleteProduct,
  GenerateTicketClaimLink,
  RetryInvoice,
  updateProducts,
  VerifyEmail,
} from 'qv-core/graphql/user/generated/mutations'
import {
  GetEventGroup,
  GetLoggedInCustomerCards,
  GetOrderById,
  GetProductInstanceById,
  GetProductsForGroups,
  GetUserOrders,
  GetUserOrdersForGroup,
  ListInvoicesForUser,
  ValidateCoupon,
} from 'qv-core/graphql/user/generated/queries'
import { OnOrderUpdated } from 'qv-core/graphql/user/generated/subscriptions'
import { beforeEach, expect, test, vi } from 'vitest'
import { createMailToken } from '../account/mailTokens'
import { syncGroupChats } from '../conversation/groupChats'
import { threads } from '../conversation/threadRecords'
import { acceptEmailInvites } from '../group/emailInvitations'
import { runAsCaller } from '../http/caller'
import { rateLimits } from '../limits/rateLimits'
import { messagesTo } from '../mail/sendMail'
import { notifications } from '../notification/notificationRecords'
import { openDatabase } from '../store/database'
import { groups, memberships, pairId, type Standing, users } from '../store/records'
import { ask, collectEvents, waitForEvents } from '../testing/api'
import { merchants, subscriptions } from './paymentRecords'
import { saleStatusOf } from './saleStatus'
import { confirmPayment, saveTypedCard } from './simulatedBilling'
import { skipToMonthEnd } from './simulatedRenewals'

const GOOD = '4242424242424242'
const DECLINED = '4000000000000002'
const typed = (number: string) => saveTypedCard({ number, exp_month: 12, exp_year: 2099, cvc: '123' })

const join = (group: string, user: string, standing: Standing) =>
  memberships.insert({ _id: pairId(group, user), group, user, standing, since: 0 })
const standingOf = (group: string, user: string) => memberships.get(pairId(group, user))?.standing

const coupon = { name: 'Friends', code: 'friends', percentage: 0.15 }
const sell = (groupId: string, product: object = {}) =>
  ask('anna', CreateProduct, { input: { name: 'Entry', price: 1999, fulfillment: { groupId }, coupons: [coupon], ...product } })
const productIn = async (groupId: string) => (await ask('anna', GetProductsForGroups, { groupId })).getProductsForGroup![0]!._id

async function order(
  who: string | undefined,
  groupId: string,
  more: Partial<CreateCustomerOrderMutationVariables['input']> & { quantity?: number; couponCode?: string } = {},
) {
  const { quantity = 1, couponCode, ...input } = more
  const purchaseRequests = [{ productId: await productIn(groupId), quantity, couponCode }]
  return (await ask(who, CreateCustomerOrder, { input: { purchaseRequests, ...input }, allowDuplicatePurchases: false })).createOrder!
}

async function buy(who: string, groupId: string, quantity = 1) {
  const placed = await order(who, groupId, { quantity })
  confirmPayment(placed.paymentIntent!.client_secret!, typed(GOOD))
  return (await ask(who, GetOrderById, { _id: placed._id })).getOrder!
}

beforeEach(async () => {
  openDatabase(':memory:')
  for (const name of ['anna', 'ben', 'cleo'])
    users.insert({ _id: name, type: 'normal', email: `${name}@example.org`, profile: { full_name: name }, created: 0 })
  for (const [_id, subtype, protectionLevel] of [
    ['picnic', 'event', 'public'],
    ['club', 'general', 'public'],
    ['lodge', 'general', 'secret'],
  ] as const) {
    groups.insert({
      _id,
      username: _id,
      subtype,
      profile: { full_name: _id },
      settings: { protectionLevel },
      shelf: null,
      created: 0,
      active: 0,
    })
    join(_id, 'anna', 'admin')
    merchants.insert({
      _id: `of ${_id}`,
      group: _id,
      email: null,
      country: 'US',
      charges_enabled: true,
      payouts_enabled: true,
      details_submitted: true,
    })
  }
  await sell('picnic')
  await sell('club', { type: 'GROUP_SUBSCRIPTION' })
  await sell('lodge')
})

test('paying an order creates one ticket per unit and makes the buyer a member', async () => {
  const placed = await order('ben', 'picnic', { quantity: 2, couponCode: ' Friends ' })
  expect(placed.paymentIntent).toMatchObject({ amount: 3398, status: 'requires_payment_method' })
  const secret = placed.paymentIntent!.client_secret!
  const mine = async () => (await ask('ben', GetUserOrdersForGroup, { groupId: 'picnic' })).getOrdersForUserForGroup!
  expect(await mine()).toEqual([])
  expect(() => confirmPayment(secret, typed(DECLINED))).toThrow('Your card was declined.')
  expect(standingOf('picnic', 'ben')).toBeUndefined()

  const updates = await collectEvents('ben', OnOrderUpdated, { userId: 'ben' })
  confirmPayment(secret, typed(GOOD))
  confirmPayment(secret, typed(GOOD))
  await waitForEvents()
  expect(updates).toHaveLength(1)
  const [paid] = await mine()
  expect(paid).toMatchObject({ _id: placed._id, status: 'succeeded', subscription: null })
  expect(new Set(paid!.productInstances!.map(({ transferToken }) => transferToken)).size).toBe(2)
  expect(standingOf('picnic', 'ben')).toBe('member')
  expect(saleStatusOf(users.get('ben'), groups.get('picnic')!)).toMatchObject({ isSelling: true, hasPurchase: true })
  await expect(order('ben', 'picnic')).rejects.toThrow('You have already bought this.')
})

test('visitors are only offered purchases that they can make', async () => {
  const allowedActions = async () =>
    (await ask<{ groupById: { groupActionsAllowed: string[] } }>(undefined, 'query { groupById(_id: "picnic") { groupActionsAllowed } }'))
      .groupById.groupActionsAllowed
  expect(await allowedActions()).toContain('loggedOutPurchaseAccess')
  groups.update('picnic', { parentGroup: 'club' })
  expect(await allowedActions()).not.toContain('loggedOutPurchaseAccess')
  await expect(order(undefined, 'picnic', { customerDetails: { name: 'Eve', email: 'eve@example.org' } })).rejects.toThrow('invited')
})

test('people who have paid for a group can join the chat of its subgroup', async () => {
  const settings = { protectionLevel: 'public', groupChatroom: true } as const
  const circle = { _id: 'circle', username: 'circle', parentGroup: 'picnic', profile: { full_name: 'circle' }, shelf: null }
  syncGroupChats(groups.insert({ ...circle, settings, created: 0, active: 0 }))
  const messageThreadId = threads.first({ group: 'circle' })!._id
  const enter = (who?: string) => ask(who, AddUserToMessageThread, { messageThreadId, ephemeralUserName: 'Dora' })
  for (const who of [undefined, 'ben']) await expect(enter(who)).rejects.toThrow('not joinable')
  await buy('ben', 'picnic')
  await enter('ben')
  expect(standingOf('circle', 'ben')).toBe('member')
})

test('members without an email address get their confirmation at the one that they enter', async () => {
  users.update('ben', { email: null })
  const { paymentIntent } = await order('ben', 'picnic', { customerDetails: { email: 'benny@example.org' } })
  confirmPayment(paymentIntent!.client_secret!, typed(GOOD))
  expect(messagesTo('benny@example.org')[0]?.subject).toBe('Your ticket: picnic')
})

test('a visitor who buys something gets an account that they can claim', async () => {
  const details = { name: 'Dora Field', email: 'Dora@example.org' }
  await order(undefined, 'picnic', { customerDetails: { ...details, name: 'Dora Feld' } })
  // She goes back to the cart and corrects her name.
  const { paymentIntent } = await order(undefined, 'picnic', { customerDetails: details })
  expect(messagesTo('dora@example.org')).toEqual([])
  confirmPayment(paymentIntent!.client_secret!, typed(GOOD))
  const dora = users.first({ email: 'dora@example.org' })!
  expect(dora).toMatchObject({ accountStatus: 'invited', profile: { full_name: 'Dora Field' } })
  expect(standingOf('picnic', dora._id)).toBe('member')
  expect(messagesTo('dora@example.org')[0]?.text).toMatch(/picnic\n1 × Entry: \$19\.99\n.*\/claim-account\//s)
  await expect(order(undefined, 'picnic', { customerDetails: details })).rejects.toThrow('Email already exists')
  // She had already asked for the same address in an account that she uses every day.
  users.update('ben', { newEmail: dora.email })
  const token = createMailToken('verify', 'ben', dora.email!)
  await expect(ask('ben', VerifyEmail, { token })).rejects.toThrow('the link in the email about that purchase')
  expect(users.get(dora._id)!.email).toBe(dora.email)
})

test("guests of a conversation can't buy or claim a ticket before they have claimed their account, because they would lose it", async () => {
  users.insert({ _id: 'dora', type: 'ephemeral', profile: { full_name: 'Dora' }, created: 0 })
  const [ticket] = (await buy('ben', 'picnic')).productInstances!
  const claim = () => ask('dora', ClaimTicket, { productInstanceId: ticket!._id, token: ticket!.transferToken! })
  for (const attempt of [() => order('dora', 'picnic'), () => order('dora', 'club'), claim])
    await expect(attempt()).rejects.toThrow('claim your account first')
  users.update('dora', { type: 'normal', email: 'dora@example.org' })
  await claim()
  expect(standingOf('picnic', 'dora')).toBe('member')
})

test('a visitor can buy with an address that an account has added, but not confirmed, unless it logs in with the address', async () => {
  const buy = () => order(undefined, 'picnic', { customerDetails: { name: 'Dora', email: 'dora@example.org' } })
  users.update('ben', { email: 'dora@example.org', phone: '+14155550123', isVerified: false, password: 'hash' })
  await expect(buy()).rejects.toThrow('Email already exists')
  users.update('ben', { password: null })
  await buy()
  expect(users.get('ben')!.email).toBeNull()
})

test('checkout attempts that reveal whether an email address is registered are rate limited', async () => {
  const check = (caller: string) =>
    runAsCaller(caller, () => order(undefined, 'picnic', { customerDetails: { name: 'Eve', email: 'ben@example.org' } }))
  users.update('ben', { email: 'ben@example.org' })
  await expect(check('203.0.113.1')).rejects.toThrow('Email already exists')
  rateLimits.contactChecks.record('visitors at 203.0.113.1', 1000)
  await expect(check('203.0.113.1')).rejects.toThrow('Too many attempts')
  await expect(check('203.0.113.2')).rejects.toThrow('Email already exists')
})

test('a subscription is renewed, becomes past due, is paid again, and ends', async () => {
  const { paymentIntent } = await order('ben', 'club', { couponCode: 'FRIENDS' })
  confirmPayment(paymentIntent!.client_secret!, typed(GOOD))
  const current = async () => (await ask('ben', GetUserOrdersForGroup, { groupId: 'club' })).getOrdersForUserForGroup![0]!
  const skipMonth = async () => skipToMonthEnd(subscriptions.get((await current()).subscription!.id)!)
  const invoicesOf = async () => (await current()).subscriptionInvoices!.results!.map(({ total, status }) => `${total} ${status}`)
  expect(await invoicesOf()).toEqual(['1699 paid'])
  const again = { purchaseRequests: [{ productId: await productIn('club'), quantity: 1 }] }
  await expect(ask('ben', CreateCustomerOrder, { input: again, allowDuplicatePurchases: true })).rejects.toThrow('already subscribed')
  expect((await current()).subscriptionUpcomingInvoice).toMatchObject({
    total: 1999,
    period_end: (await current()).subscription!.current_period_end,
  })

  await ask('ben', addCardToCustomerAccount, { token: typed(GOOD) })
  await skipMonth()
  expect(await invoicesOf()).toEqual(['1999 paid', '1699 paid'])

  await ask('ben', addCardToCustomerAccount, { token: typed(DECLINED), setAsDefault: true })
  await skipMonth()
  expect((await current()).subscription!.status).toBe('past_due')
  expect((await invoicesOf())[0]).toBe('1999 open')
  expect(standingOf('club', 'ben')).toBe('member')

  const [bad, good] = (await ask('ben', GetLoggedInCustomerCards)).getLoggedInCustomerCards!.results!.map(({ id }) => id!)
  const [invoice] = (await current()).subscriptionInvoices!.results!
  const { retryInvoice } = await ask('ben', RetryInvoice, { invoiceId: invoice!.id!, paymentMethodId: good! })
  const secret = retryInvoice!.payment_intent!.client_secret!
  expect(() => confirmPayment(secret, bad!)).toThrow('declined')
  confirmPayment(secret, good!)
  expect((await current()).subscription!.status).toBe('active')
  const { deleteCustomerCardSource } = await ask('ben', DeleteCustomerCardSource, { cardId: bad! })
  expect(deleteCustomerCardSource!.deleted).toBe(true)

  const { id } = (await current()).subscription!
  const cancel = (cancelAtPeriodEnd: boolean) =>
    ask('ben', CancelSubscriptionForGroupAtPeriodEnd, { subscriptionId: id!, cancelAtPeriodEnd })
  await cancel(true)
  expect((await current()).subscriptionUpcomingInvoice).toBeNull()
  expect(saleStatusOf(users.get('ben'), groups.get('club')!)).toMatchObject({ hasPurchase: true, isEnding: true })
  await cancel(false)
  await skipMonth()
  expect((await current()).subscription!.status).toBe('active')
  await cancel(true)
  await skipMonth()
  expect((await current()).subscription!.status).toBe('canceled')
  expect(standingOf('club', 'ben')).toBeUndefined()
  expect((await ask('ben', ListInvoicesForUser, { input: { groupId: 'club' } })).listInvoicesForUser!.results).toHaveLength(4)
})

test.each(['club', 'picnic'])('of two open orders for the same %s, only one can be paid', async (group) => {
  const otherGroup = group === 'club' ? 'picnic' : 'club'
  const [first, second] = [await order('ben', group), await order('ben', group)]
  const others = [await order('cleo', group), await order('ben', otherGroup)]
  const pay = ({ paymentIntent }: typeof first) => confirmPayment(paymentIntent!.client_secret!, typed(GOOD))
  pay(second)
  expect(() => pay(first)).toThrow('You have already paid for this.')
  pay(second)
  others.forEach(pay)
  const paid = (await ask('ben', GetUserOrders, { statuses: ['succeeded'] })).getOrdersForLoggedInUser!
  expect(paid.map(({ _id }) => _id).sort()).toEqual([second._id, others[1]!._id].sort())
})

test('an unpaid subscription ends after a month, and its member is warned before', async () => {
  const { paymentIntent } = await order('ben', 'club')
  confirmPayment(paymentIntent!.client_secret!, typed(GOOD))
  const statuses: string[] = []
  for (let month = 0; month < 2; month++) {
    skipToMonthEnd(subscriptions.list()[0]!)
    statuses.push(`${subscriptions.list()[0]!.status}, ${standingOf('club', 'ben')}`)
  }
  expect(statuses).toEqual(['past_due, member', 'canceled, undefined'])
  expect(messagesTo('ben@example.org').map(({ subject }) => subject)).toEqual(['Your membership ends soon: club', 'Your membership: club'])
})

test('subscribers of a group that becomes free stay members without paying, but keep paying if the subscription is only replaced', async () => {
  await ask('ben', addCardToCustomerAccount, { token: typed(GOOD) })
  const { paymentIntent } = await order('ben', 'club')
  confirmPayment(paymentIntent!.client_secret!, typed(GOOD))
  const save = (...inputs: object[]) => ask('anna', updateProducts, { inputs, upsert: true, groupId: 'club' })
  // A new price doesn't change existing subscriptions.
  await save({ name: 'Dearer', price: 2500, type: 'GROUP_SUBSCRIPTION' })
  skipToMonthEnd(subscriptions.list()[0]!)
  expect(subscriptions.list()[0]!.status).toBe('active')
  await save()
  // The admin only wanted to replace the subscription.
  await save({ name: 'Monthly', price: 1999, type: 'GROUP_SUBSCRIPTION' })
  skipToMonthEnd(subscriptions.list()[0]!)
  expect(subscriptions.list()[0]!.status).toBe('active')
  await save()
  skipToMonthEnd(subscriptions.list()[0]!)
  expect([subscriptions.list()[0]!.status, standingOf('club', 'ben')]).toEqual(['canceled', 'member'])
  await vi.waitFor(() => expect(messagesTo('ben@example.org')[0]!.subject).toBe('Your subscription ends: club'))
})

test('a visitor who buys a subscription without an account is also charged for the following months', async () => {
  const { paymentIntent } = await order(undefined, 'club', { customerDetails: { name: 'Dora', email: 'dora@example.org' } })
  confirmPayment(paymentIntent!.client_secret!, typed(GOOD))
  skipToMonthEnd(subscriptions.list()[0]!)
  expect(subscriptions.list()[0]!.status).toBe('active')
})

test("as long as the tickets of an event can't be bought, people can only express interest in it", async () => {
  merchants.update('of picnic', { charges_enabled: false })
  const respond = (text: string) => ask('ben', `mutation { ${text}(groupId: "picnic", userId: "ben") { group { groupActionsAllowed } } }`)
  await expect(respond('addUserToGroup')).rejects.toThrow('not on sale yet')
  expect(await respond('expressInterestInGroup')).toEqual({
    expressInterestInGroup: { group: { groupActionsAllowed: ['expressInterest', 'respondNotGoing'] } },
  })
  await ask('anna', 'mutation { addUserToGroup(groupId: "picnic", userId: "cleo", admin: true) { group { _id } } }')
  await ask('cleo', 'mutation { addUserToGroup(groupId: "picnic", userId: "cleo") { group { _id } } }')
  merchants.update('of picnic', { charges_enabled: true })
  await buy('ben', 'picnic')
  expect([standingOf('picnic', 'ben'), standingOf('picnic', 'cleo')]).toEqual(['member', 'admin'])
})

test('only participants see the link to an online event with tickets', async () => {
  const location = { type: 'virtual' as const, link: 'https://meet.example/secret' }
  groups.update('picnic', {
    eventOverviewDetails: { eventLocationSettings: location },
    timeAndPlaceSettings: [{ eventLocationSettings: location }],
  })
  const read = async (who?: string) => JSON.stringify(await ask(who, GetEventGroup, { _id: 'picnic' }))
  for (const who of [undefined, 'ben']) expect(await read(who)).not.toContain('meet.example')
  await buy('ben', 'picnic')
  expect((await read('ben')).match(/meet\.example/g)).toHaveLength(2)
})

test("people who leave or are deactivated aren't charged again, and can rejoin during the month that they have paid for", async () => {
  for (const who of ['ben', 'cleo']) confirmPayment((await order(who, 'club')).paymentIntent!.client_secret!, typed(GOOD))
  const actions = async () =>
    (await ask<{ groupById: object }>('ben', 'query { groupById(_id: "club") { groupActionsAllowed } }')).groupById
  const move = (remove: boolean) =>
    ask('ben', 'mutation ($remove: Boolean) { addUserToGroup(groupId: "club", userId: "ben", remove: $remove) { group { _id } } }', {
      remove,
    })
  await move(true)
  expect(await actions()).toEqual({ groupActionsAllowed: ['joinGroup'] })
  await move(false)
  expect(await actions()).toEqual({ groupActionsAllowed: ['reactivateSubscription', 'leaveGroup'] })
  users.update('anna', { isUserSuperAdmin: true })
  const unpaid = await order('cleo', 'picnic')
  await ask('anna', DeactivateAccount, { userId: 'cleo' })
  expect(() => confirmPayment(unpaid.paymentIntent!.client_secret!, typed(GOOD))).toThrow('payment has expired')
  for (const subscription of subscriptions.list()) skipToMonthEnd(subscription)
  expect(subscriptions.list().map(({ status }) => status)).toEqual(['canceled', 'canceled'])
})

test("people who were removed from a group can't pay an overdue month, because it wouldn't let them back in", async () => {
  confirmPayment((await order('ben', 'club')).paymentIntent!.client_secret!, typed(GOOD))
  await ask('ben', addCardToCustomerAccount, { token: typed(DECLINED), setAsDefault: true })
  skipToMonthEnd(subscriptions.list()[0]!)
  const [invoice] = (await ask('ben', ListInvoicesForUser, { input: { groupId: 'club' } })).listInvoicesForUser!.results!
  const [card] = (await ask('ben', GetLoggedInCustomerCards)).getLoggedInCustomerCards!.results!
  const pay = () => ask('ben', RetryInvoice, { invoiceId: invoice!.id!, paymentMethodId: card!.id! })
  await pay()
  await ask('anna', AddUserToGroup, { groupId: 'club', userId: 'ben', remove: true })
  await expect(pay()).rejects.toThrow('no longer a member')
})

test('people who have declined an event can come after all with their ticket, also without a membership of the group above it', async () => {
  const [, ticket] = (await buy('ben', 'picnic', 2)).productInstances!
  await ask('cleo', ClaimTicket, { productInstanceId: ticket!._id, token: ticket!.transferToken! })
  groups.update('picnic', { parentGroup: 'club' })
  const respond = (text: string) => ask('cleo', `mutation { ${text}(groupId: "picnic", userId: "cleo") { group { _id } } }`)
  await respond('respondNotGoingToGroupEvent')
  expect(standingOf('picnic', 'cleo')).toBe('notGoing')
  await respond('addUserToGroup')
  expect(standingOf('picnic', 'cleo')).toBe('member')
})

test('members of a paid group can join its subgroups without buying anything', async () => {
  groups.insert({ ...groups.get('picnic')!, _id: 'bench', username: 'bench', subtype: 'general', parentGroup: 'club' })
  join('club', 'cleo', 'member')
  const query = 'query { groupById(_id: "bench") { groupActionsAllowed } }'
  const actions = async (who: string) =>
    (await ask<{ groupById: { groupActionsAllowed: string[] } }>(who, query)).groupById.groupActionsAllowed
  expect([await actions('ben'), await actions('cleo')]).toEqual([['purchaseParentAccess'], ['joinGroup']])
})

test('when a paid membership ends, its owner also leaves the subgroups that they joined with it, but no past event or one with a ticket', async () => {
  for (const _id of ['bench', 'choir']) groups.insert({ ...groups.get('club')!, _id, username: _id, parentGroup: 'club' })
  groups.update('picnic', { parentGroup: 'bench' })
  join('choir', 'ben', 'member')
  for (const who of ['ben', 'cleo']) {
    await buy(who, 'club')
    await ask(who, AddUserToGroup, { groupId: 'bench', userId: who })
  }
  await buy('ben', 'picnic')
  groups.insert({ ...groups.get('bench')!, _id: 'regatta', username: 'regatta', subtype: 'event' })
  await ask('ben', AddUserToGroup, { groupId: 'regatta', userId: 'ben' })
  groups.update('regatta', { eventOverviewDetails: { startTime: '2020-06-01T10:00:00.000Z' } })
  await ask('anna', 'mutation { addUserToGroup(groupId: "club", userId: "cleo", admin: true) { group { _id } } }')
  for (const subscription of subscriptions.list()) subscriptions.update(subscription._id, { status: 'canceled' })
  const standings = ['club', 'bench', 'choir', 'picnic', 'regatta'].map((group) => standingOf(group, 'ben'))
  expect(standings).toEqual([undefined, undefined, 'member', 'member', 'member'])
  expect(['club', 'bench'].map((group) => standingOf(group, 'cleo'))).toEqual(['admin', 'member'])
})

test("people need an admin's approval to buy access to a secret group", async () => {
  const accessOfBen = async () => {
    const query = 'query { groupById(_id: "lodge") { groupActionsAllowed doesSellMembership currentUserOwnsMembership } }'
    const { groupById } = await ask<{ groupById: { groupActionsAllowed: string[]; currentUserOwnsMembership: boolean } }>('ben', query)
    return [...groupById.groupActionsAllowed, groupById.currentUserOwnsMembership]
  }
  const add = (who: string) => ask(who, 'mutation { addUserToGroup(groupId: "lodge", userId: "ben") { group { _id } } }')
  await expect(order('ben', 'lodge')).rejects.toThrow('invited')
  await add('ben')
  await add('anna')
  expect(await accessOfBen()).toEqual(['purchaseAccess', false])
  const placed = await order('ben', 'lodge')
  confirmPayment(placed.paymentIntent!.client_secret!, typed(GOOD))
  expect(await accessOfBen()).toEqual(['viewPurchasedProducts', 'leaveGroup', true])
})

test('an emailed invitation to a paid group lets people who have asked to join buy access, but not join for free', async () => {
  users.update('anna', { isVerified: true })
  await ask('anna', BulkInviteUsersByEmail, { input: { groupId: 'lodge', emailAndNames: [{ email: 'ben@example.org' }] } })
  join('lodge', 'ben', 'requested')
  acceptEmailInvites(users.get('ben')!)
  expect(standingOf('lodge', 'ben')).toBe('invited')
})

test("subscribers of a deleted group aren't charged any more, and get an email about it", async () => {
  const { paymentIntent } = await order('ben', 'club')
  confirmPayment(paymentIntent!.client_secret!, typed(GOOD))
  const unpaid = await order('cleo', 'club')
  await ask('anna', 'mutation { deleteGroup(_id: "club") }')
  expect(messagesTo('ben@example.org')[0]!.text).toMatch(/club was deleted\. Your subscription ends on .* without another payment\./)
  expect(() => confirmPayment(unpaid.paymentIntent!.client_secret!, typed(GOOD))).toThrow('payment has expired')
  skipToMonthEnd(subscriptions.list()[0]!)
  expect(subscriptions.list()[0]!.status).toBe('canceled')
  expect((await ask('ben', GetUserOrders, { statuses: ['succeeded'] })).getOrdersForLoggedInUser).toHaveLength(1)
})

test("a ticket to a cancelled event still shows the event's name, but can't be passed on", async () => {
  const [ticket] = (await buy('ben', 'picnic')).productInstances!
  const [gift] = (await buy('cleo', 'picnic')).productInstances!
  await ask('ben', ClaimTicket, { productInstanceId: gift!._id, token: gift!.transferToken! })
  await ask('anna', 'mutation { deleteGroup(_id: "picnic") }')
  for (const who of ['ben', 'cleo']) expect(messagesTo(`${who}@example.org`)[0]!.subject).toBe('Cancelled: picnic')
  const { getProductInstance } = await ask('ben', GetProductInstanceById, { productInstanceId: ticket!._id })
  expect(getProductInstance).toMatchObject({ transferToken: null, product: { formerSeller: 'picnic', reference: null } })
  const claim = ask('cleo', ClaimTicket, { productInstanceId: ticket!._id, token: ticket!.transferToken! })
  await expect(claim).rejects.toThrow('already been claimed')
})

test('a ticket can only be passed on once', async () => {
  const [ticket] = (await buy('ben', 'picnic')).productInstances!
  const { _id: productInstanceId, transferToken } = ticket!
  const see = async (who?: string) => (await ask(who, GetProductInstanceById, { productInstanceId })).getProductInstance!
  expect([(await see()).transferToken, (await see('cleo')).transferToken, (await see('ben')).transferToken]).toEqual([
    null,
    null,
    transferToken,
  ])

  const offer = async (who: string, to: object) => {
    const input = [{ productInstanceId, transferToken: transferToken!, ...to }]
    return (await ask(who, GenerateTicketClaimLink, { input, host: 'evil.example' })).generateTicketClaimLink![0]!
  }
  expect(await offer('cleo', { email: 'x@example.org' })).toMatchObject({ status: 'rejected', value: productInstanceId })
  expect(await offer('ben', { email: 'x@example.org' })).toMatchObject({ status: 'fulfilled' })
  expect(messagesTo('x@example.org')[0]!.text).toMatch(new RegExp(`http://localhost.*/claim-ticket/${productInstanceId}/${transferToken}`))

  const claim = (who: string, token = transferToken!) => ask(who, ClaimTicket, { productInstanceId, token })
  await expect(claim('cleo', 'guess')).rejects.toThrow('already been claimed')
  await expect(claim('ben')).rejects.toThrow('already yours')
  expect((await claim('cleo')).claimProductInstance).toMatchObject({
    transferToken: null,
    owner: { _id: 'cleo' },
    purchaser: { _id: 'ben' },
  })
  expect(standingOf('picnic', 'cleo')).toBe('member')
  await expect(claim('anna')).rejects.toThrow('already been claimed')
  // Signing up with a ticket that somebody else has claimed meanwhile still creates the account.
  const input = { username: 'late', email: 'late@example.org', password: 'Kingfisher-9', profile: { firstName: 'Late' } }
  await ask(undefined, CreateUser, { input, claimTicketInput: { ticketId: productInstanceId, transferToken: transferToken! } })
  expect(standingOf('picnic', users.first({ email: 'late@example.org' })!._id)).toBeUndefined()
  expect(await offer('ben', { userId: 'anna' })).toMatchObject({ status: 'rejected' })
})

test('a used ticket link only names the holder and the buyer to these two', async () => {
  const [ticket] = (await buy('ben', 'picnic')).productInstances!
  const link = { productInstanceId: ticket!._id, token: ticket!.transferToken! }
  const people = async (who?: string) => {
    const { owner, purchaser } = (await ask(who, GetProductInstanceById, link)).getProductInstance!
    return [owner?._id, purchaser?._id]
  }
  expect(await people()).toEqual([undefined, 'ben'])
  await ask('cleo', ClaimTicket, link)
  for (const who of ['ben', 'cleo']) expect(await people(who)).toEqual(['cleo', 'ben'])
  expect(await people()).toEqual([undefined, undefined])
})

test('only people who see the members of a group learn who created its tickets', async () => {
  const query = '{ getProductsForGroup(groupId: "picnic") { createdBy { _id } } }'
  groups.update('picnic', { settings: { protectionLevel: 'private' } })
  expect(await ask('anna', query)).toEqual({ getProductsForGroup: [{ createdBy: { _id: 'anna' } }] })
  expect(await ask('ben', query)).toEqual({ getProductsForGroup: [{ createdBy: null }] })
})

test('people who pass on their last ticket lose the membership that came with it, but not an earlier one', async () => {
  groups.update('picnic', { settings: { protectionLevel: 'secret' } })
  join('picnic', 'ben', 'invited')
  memberships.update(pairId('picnic', 'ben'), { invitedAs: 'member' })
  join('picnic', 'cleo', 'member')
  const give = (to: string, { _id: productInstanceId, transferToken }: { _id: string; transferToken?: string | null }) =>
    ask(to, ClaimTicket, { productInstanceId, token: transferToken! })
  const [first, second] = (await buy('ben', 'picnic', 2)).productInstances!
  await give('anna', first!)
  expect(standingOf('picnic', 'ben')).toBe('member')
  await give('anna', second!)
  expect(standingOf('picnic', 'ben')).toBe('invited')
  const [third] = (await buy('ben', 'picnic')).productInstances!
  expect(standingOf('picnic', 'ben')).toBe('member')
  memberships.update(pairId('picnic', 'ben'), { walkedIn: true })
  await give('anna', third!)
  expect(standingOf('picnic', 'ben')).toBeUndefined()
  await give('ben', (await buy('cleo', 'picnic')).productInstances![0]!)
  expect(standingOf('picnic', 'cleo')).toBe('member')
})

test("a person removed from a private group is notified, and can't pass on their tickets until an admin adds them again", async () => {
  join('lodge', 'ben', 'invited')
  memberships.update(pairId('lodge', 'ben'), { invitedAs: 'member' })
  const [, ticket] = (await buy('ben', 'lodge', 2)).productInstances!
  const membership = { groupId: 'lodge', userId: 'ben' }
  await ask('anna', AddUserToGroup, { ...membership, remove: true })
  const claim = () => ask('cleo', ClaimTicket, { productInstanceId: ticket!._id, token: ticket!.transferToken! })
  await expect(claim()).rejects.toThrow('already been claimed')
  expect(standingOf('lodge', 'cleo')).toBeUndefined()
  for (const who of ['anna', 'ben'])
    expect(notifications.list({ user: who }, { order: '-publish' })[0]?.messageDetails.body).toContain('tickets')
  expect(messagesTo('ben@example.org')[0]?.text).toContain('2 × Entry')

  const [hers] = (await buy('anna', 'lodge')).productInstances!
  const comeBack = () => ask('ben', ClaimTicket, { productInstanceId: hers!._id, token: hers!.transferToken! })
  await expect(comeBack()).rejects.toThrow('ask the hosts')

  await ask('anna', AddUserToGroup, membership)
  await claim()
  // No admin has approved Cleo yet.
  expect(memberships.get(pairId('lodge', 'cleo'))).toMatchObject({ standing: 'member', walkedIn: true })
})

test("a suspended member's tickets to a public event can still be claimed, but those to a closed one only after their return", async () => {
  const [gift, ticket] = (await buy('ben', 'picnic', 2)).productInstances!
  const claim = (claimed = ticket) => ask('cleo', ClaimTicket, { productInstanceId: claimed!._id, token: claimed!.transferToken! })
  users.update('ben', { accountStatus: 'inactive', closedBy: 'anna' })
  await claim(gift)
  groups.update('picnic', { settings: { protectionLevel: 'secret' } })
  await expect(claim()).rejects.toThrow('already been claimed')
  users.update('ben', { accountStatus: 'active', closedBy: null })
  await claim()
})

test("people removed from a private group can't buy access again, or pay for an open order", async () => {
  join('lodge', 'ben', 'invited')
  memberships.update(pairId('lodge', 'ben'), { invitedAs: 'member' })
  await buy('ben', 'lodge')
  const purchaseRequests = [{ productId: await productIn('lodge'), quantity: 1 }]
  const buyMore = () => ask('ben', CreateCustomerOrder, { input: { purchaseRequests }, allowDuplicatePurchases: true })
  const openPayment = (await buyMore()).createOrder!.paymentIntent!.client_secret!
  await ask('anna', AddUserToGroup, { groupId: 'lodge', userId: 'ben', remove: true })
  expect(() => confirmPayment(openPayment, typed(GOOD))).toThrow('payment has expired')
  await expect(buyMore()).rejects.toThrow('Only people whom this group has invited')
})

test('an unpaid order expires when its price changes, its event ends or its product is withdrawn', async () => {
  const productId = await productIn('picnic')
  const change = (input: object) => ask('anna', updateProducts, { inputs: [{ productId, ...input }], upsert: true, groupId: 'picnic' })
  const begin = (couponCode?: string) => order('ben', 'picnic', { couponCode })
  const pay = ({ paymentIntent }: Awaited<ReturnType<typeof begin>>) => confirmPayment(paymentIntent!.client_secret!, typed(GOOD))
  const [plain, reduced] = [await begin(), await begin('friends')]
  await change({ name: 'Seat', coupons: [] })
  expect(() => pay(reduced)).toThrow('payment has expired')
  await change({ price: 90_000 })
  expect(() => pay(plain)).toThrow('payment has expired')

  const endTime = new Date(Date.now() + 5000).toISOString()
  groups.update('picnic', { eventOverviewDetails: { startTime: endTime, endTime } })
  const open = await begin()
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 6000 })
  expect(() => pay(open)).toThrow('payment has expired')
  await expect(begin()).rejects.toThrow('This event is over.')
  vi.useRealTimers()
  groups.update('picnic', { eventOverviewDetails: null })
  const last = await begin()
  await ask('anna', deleteProduct, { productId })
  expect(() => pay(last)).toThrow('payment has expired')
})

test("saving the list of products withdraws missing ones, and keeps discount codes that weren't sent", async () => {
  const productId = await productIn('picnic')
  const save = (...inputs: object[]) => ask('anna', updateProducts, { inputs, upsert: true, groupId: 'picnic' })
  await save({ productId, price: 2500 }, { name: 'Children', price: 500 })
  const names = async () =>
    (await ask('ben', GetProductsForGroups, { groupId: 'picnic' })).getProductsForGroup!.map(({ name, price, coupons }) => [
      name,
      price,
      coupons,
    ])
  expect(await names()).toEqual([
    ['Entry', 2500, null],
    ['Children', 500, null],
  ])
  const placed = await order('ben', 'picnic')
  await save({ name: 'Anybody', price: 100 })
  expect((await names()).map(([name]) => name)).toEqual(['Anybody'])
  expect((await ask('ben', GetOrderById, { _id: placed._id })).getOrder!.products![0]!.name).toBe('Entry')
  expect((await ask(undefined, ValidateCoupon, { input: { productId, couponCode: 'nothing' } })).validateCoupon!.valid).toBe(false)
  expect((await ask(undefined, ValidateCoupon, { input: { productId, couponCode: 'friends' } })).validateCoupon!.coupon!.percentage).toBe(
    0.15,
  )
})

test('people can only sell for their own groups, buy what is open to them, and read their own orders', async () => {
  await expect(ask('ben', CreateProduct, { input: { name: 'Mine', price: 100, fulfillment: { groupId: 'club' } } })).rejects.toThrow(
    'Only administrators',
  )
  await expect(ask('ben', CreateStripeConnectedAccount, { input: { groupId: 'club' } })).rejects.toThrow('Only administrators')
  await expect(sell('club', { coupons: [{ name: 'All', code: 'ALL' }] })).rejects.toThrow('between 1% and 99%')
  await expect(sell('club', { price: 49 })).rejects.toThrow('between $0.50')
  await expect(order('ben', 'lodge')).rejects.toThrow('invited')
  await expect(order(undefined, 'lodge', { customerDetails: { name: 'Eve', email: 'eve@example.org' } })).rejects.toThrow('invited')
  expect(users.first({ email: 'eve@example.org' })).toBeUndefined()
  await expect(order('ben', 'picnic', { quantity: -1 })).rejects.toThrow('between 1 and')
  await expect(order('ben', 'picnic', { couponCode: 'HALF' })).rejects.toThrow("isn't valid")
  await expect(order('ben', 'picnic', { customerDetails: { phone: '+107700900123' } })).rejects.toThrow('check the phone number')

  const placed = await buy('ben', 'picnic')
  expect((await ask('cleo', GetOrderById, { _id: placed._id })).getOrder).toBeNull()
  expect((await ask(undefined, GetUserOrders, { statuses: ['succeeded'] })).getOrdersForLoggedInUser).toEqual([])
  await expect(collectEvents('cleo', OnOrderUpdated, { userId: 'ben' })).rejects.toThrow('somebody else')
})
