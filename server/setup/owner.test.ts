import { UpdateCard } from 'qv-core/graphql/card/generated/mutations'
import { CreateUser } from 'qv-core/graphql/user/generated/mutations'
import { beforeEach, expect, test, vi } from 'vitest'
import { activeAdministratorsOf } from '../group/standing'
import { messagesTo } from '../mail/sendMail'
import { openDatabase } from '../store/database'
import { groups, users } from '../store/records'
import { ask } from '../testing/api'
import { addOwner, removeOwner } from './owner'

beforeEach(() => openDatabase(':memory:'))

const tokenIn = (link: URL | undefined) => /claim-account\/([^?]+)/.exec(link?.href ?? '')![1]!

const claim = async (email: string, token: string) =>
  (
    await ask(undefined, CreateUser, {
      input: { email, password: 'Kingfisher-9', username: email.split('@')[0]! },
      claimInput: { email, token },
    })
  ).createUser!

test('the owner of a new community gets one email, and each start shows a claim link until they have used it', async () => {
  addOwner('olga@x.org')
  const link = addOwner('olga@x.org')
  expect([messagesTo('olga@x.org').length, users.count(), groups.count({})]).toEqual([1, 1, 2])
  const { _id } = await claim('olga@x.org', tokenIn(link))
  const owner = users.get(_id)
  // Templates never become the active group.
  expect([owner?.accountStatus, owner?.isUserSuperAdmin, owner?.activeGroup]).toEqual(['active', true, undefined])
  expect(addOwner('olga@x.org')).toBeUndefined()
})

test('the claim link that was sent to a mistyped email address becomes invalid once the address is corrected', async () => {
  const wrong = addOwner('olga@y.org')
  addOwner('olga@x.org')
  await expect(claim('olga@y.org', tokenIn(wrong))).rejects.toThrow('no longer valid')
  expect([messagesTo('olga@x.org').length, users.count()]).toEqual([1, 1])
})

test('another user can become the owner of the community, but only with a confirmed email address', async () => {
  await claim('olga@x.org', tokenIn(addOwner('olga@x.org')))
  const input = { email: 'ben@x.org', password: 'Kingfisher-9', username: 'ben' }
  const { _id } = (await ask(undefined, CreateUser, { input })).createUser!
  const log = vi.spyOn(console, 'error').mockReturnValue()
  expect(addOwner('ben@x.org')).toBeUndefined()
  expect([users.get(_id)?.isUserSuperAdmin, log.mock.calls[0]?.[1]]).toEqual([undefined, expect.stringContaining('not confirmed')])
  users.update(_id, { isVerified: true })
  addOwner('ben@x.org')
  expect(users.get(_id)?.isUserSuperAdmin).toBe(true)
})

test("if the owner's account was deactivated, the next start reactivates it", async () => {
  const { _id } = await claim('olga@x.org', tokenIn(addOwner('olga@x.org')))
  users.update(_id, { accountStatus: 'inactive', closedBy: 'ben' })
  addOwner('olga@x.org')
  expect(users.get(_id)).toMatchObject({ accountStatus: 'active', isUserSuperAdmin: true })
})

test('a removed owner keeps their account, but loses access to everything that belongs to the platform', async () => {
  const log = vi.spyOn(console, 'error').mockReturnValue()
  const olga = await claim('olga@x.org', tokenIn(addOwner('olga@x.org')))
  removeOwner('olga@x.org')
  expect([users.get(olga._id)?.isUserSuperAdmin, log.mock.lastCall?.[1]]).toEqual([true, expect.stringContaining('no other one yet')])

  const claimLink = addOwner('otto@x.org')
  // The settings name the previous owner again before the new one has opened the email.
  addOwner('olga@x.org')
  const otto = await claim('otto@x.org', tokenIn(claimLink))
  removeOwner('olga@x.org')
  const changes = (cardUrl: string) => [otto, olga].map(({ _id }) => ask(_id, UpdateCard, { cardUrl, title: 'Ours' }))
  for (const cardUrl of ['root', 'quorvane', 'channel-templates']) {
    const [change, rejected] = changes(cardUrl)
    await expect(change).resolves.toBeTruthy()
    await expect(rejected).rejects.toThrow("can't")
  }
  expect(groups.list({ isTemplate: true }).map((group) => activeAdministratorsOf(group))).toEqual([[otto._id], [otto._id]])
})
