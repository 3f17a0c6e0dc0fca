import { beforeEach, expect, test } from 'vitest'
import { deactivateAccount } from '../account/deactivation'
import { createMailToken } from '../account/mailTokens'
import { hashPassword, matchesHash } from '../account/password'
import { createToken, endSession, isActiveSession, readSession } from '../account/session'
import { orders } from '../commerce/order'
import { merchants, paymentIntents } from '../commerce/paymentRecords'
import { products } from '../commerce/product'
import { emailInvites } from '../group/emailInviteRecords'
import { QueryExecutor } from '../http/execution'
import { openDatabase } from '../store/database'
import { groups, memberships, pairId, users } from '../store/records'
import { ask } from '../testing/api'
import { Context } from './context'
import { buildApiSchema } from './schema'

// Permissions and records may change while a mutation awaits something.

const execution = new QueryExecutor(buildApiSchema())

/** Runs a query, and calls `meanwhile` while it awaits something. */
async function askWhile(session: ReturnType<typeof readSession>, query: string, meanwhile: () => unknown) {
  const result = execution.execute({ query }, new Context(session?.userId, session))
  meanwhile()
  return (await result).errors?.[0]?.message ?? 'done'
}

const logIn = (name: string) => readSession(createToken(name))!

beforeEach(async () => {
  openDatabase(':memory:')
  const password = await hashPassword('Kingfisher-9')
  for (const name of ['anna', 'ben'])
    users.insert({
      _id: name,
      type: 'normal',
      email: `${name}@x.org`,
      password,
      isVerified: true,
      profile: { full_name: name },
      created: 0,
    })
  const settings = { protectionLevel: 'public' } as const
  groups.insert({ _id: 'fair', username: 'fair', subtype: 'event', profile: {}, settings, shelf: null, created: 0, active: 0 })
  memberships.insert({ _id: pairId('fair', 'anna'), group: 'fair', user: 'anna', standing: 'admin', since: 0 })
  const flags = { charges_enabled: true, payouts_enabled: true, details_submitted: true }
  merchants.insert({ _id: 'acct', group: 'fair', email: null, country: 'US', ...flags })
  await ask('anna', 'mutation { createProduct(input: { name: "Entry", price: 1999, fulfillment: { groupId: "fair" } }) { _id } }')
})

const INVITE = 'mutation { bulkInviteUsersByEmail(input: { groupId: "fair", emailAndNames: [{ email: "cleo@x.org" }] }) }'
const CHANGE_PASSWORD = `mutation { updatePassword(oldPassword: "Kingfisher-9", newPassword: "Kingfisher-8", newPasswordConfirmation: "Kingfisher-8") }`

test.each([
  ['logs out', (session: ReturnType<typeof logIn>) => endSession(session)],
  ['is suspended', () => deactivateAccount(users.get('anna')!, 'ben')],
])('a mutation in progress changes nothing if its user %s', async (_, leave) => {
  const session = logIn('anna')
  const results = [INVITE, CHANGE_PASSWORD].map((mutation) => askWhile(session, mutation, () => undefined))
  leave(session)
  expect(await Promise.all(results)).toEqual(['Please log in first.', 'Please log in first.'])
  expect(emailInvites.count({})).toBe(0)
  expect(await matchesHash('Kingfisher-9', users.get('anna')!.password)).toBe(true)
  expect(isActiveSession(session)).toBe(false)
})

test("invitations in progress aren't sent if the user stops being an admin", async () => {
  const demote = () => memberships.update(pairId('fair', 'anna'), { standing: 'member' })
  expect(await askWhile(logIn('anna'), INVITE, demote)).toBe('Only administrators of the group can do this.')
  expect(emailInvites.count({})).toBe(0)
})

test.each([
  [
    'its price changes',
    () => products.update(products.first({})!._id, { price: 2999 }),
    'The price has just changed. Please look at it again.',
  ],
  ['the product is withdrawn', () => products.update(products.first({})!._id, { isWithdrawn: true }), 'This is no longer for sale.'],
  ['the event is deleted', () => void ask('anna', 'mutation { deleteGroup(_id: "fair") }'), 'This is no longer for sale.'],
])('an order in progress is rejected and not charged if %s', async (_, change, message) => {
  const buy = `mutation { createOrder(input: { purchaseRequests: [{ productId: "${products.first({})!._id}", quantity: 1 }] }) { _id } }`
  expect(await askWhile(logIn('ben'), buy, change)).toBe(message)
  expect(orders.count({})).toBe(0)
  expect(paymentIntents.list({}).map(({ status }) => status)).toEqual(['canceled'])
})

test('when two people claim an account with the same link, only the first succeeds', async () => {
  users.insert({ _id: 'cleo', type: 'normal', accountStatus: 'invited', email: 'cleo@x.org', profile: { full_name: 'Cleo' }, created: 0 })
  const token = createMailToken('claim', 'cleo', 'cleo@x.org')
  const claim = (password: string) =>
    askWhile(
      undefined,
      `mutation { createUser(input: { email: "cleo@x.org", password: "${password}" }, claimInput: { token: "${token}", email: "cleo@x.org" }) { _id } }`,
      () => undefined,
    )
  const results = await Promise.all([claim('Kingfisher-1'), claim('Kingfisher-2')])
  expect(results.toSorted()).toEqual(['This link is no longer valid.', 'done'])
  const first = results.indexOf('done') + 1
  expect(await matchesHash(`Kingfisher-${first}`, users.get('cleo')!.password)).toBe(true)
})
