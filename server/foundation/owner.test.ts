import { CreateUser } from 'qv-core/graphql/user/generated/mutations'
import { beforeEach, expect, test, vi } from 'vitest'
import { lettersTo } from '../outbox'
import { groups, users } from '../records'
import { openDatabase } from '../store/database'
import { ask } from '../testing'
import { welcomeOwner } from './owner'

beforeEach(() => openDatabase(':memory:'))

const tokenIn = (link: URL | undefined) => /claim-account\/([^?]+)/.exec(link?.href ?? '')![1]!

const claim = async (email: string, token: string) =>
  (await ask(undefined, CreateUser, { input: { email, password: 'Kingfisher-9', username: 'olga' }, claimInput: { email, token } }))
    .createUser!

test('the owner gets one letter, and his link at each start until he has opened it', async () => {
  welcomeOwner('olga@x.org')
  const link = welcomeOwner('olga@x.org')
  expect([lettersTo('olga@x.org').length, users.count(), groups.count({})]).toEqual([1, 1, 2])
  const { _id } = await claim('olga@x.org', tokenIn(link))
  const owner = users.get(_id)
  // A template is no group to be at home in.
  expect([owner?.accountStatus, owner?.isUserSuperAdmin, owner?.activeGroup]).toEqual(['active', true, undefined])
  expect(welcomeOwner('olga@x.org')).toBeUndefined()
})

test('a letter to a mistyped address opens nothing once the address is right', async () => {
  const wrong = welcomeOwner('olga@y.org')
  welcomeOwner('olga@x.org')
  await expect(claim('olga@y.org', tokenIn(wrong))).rejects.toThrow('no longer valid')
  expect([lettersTo('olga@x.org').length, users.count()]).toEqual([1, 1])
})

test('somebody else can take over, but not by an address that nobody has confirmed', async () => {
  await claim('olga@x.org', tokenIn(welcomeOwner('olga@x.org')))
  const input = { email: 'ben@x.org', password: 'Kingfisher-9', username: 'ben' }
  const { _id } = (await ask(undefined, CreateUser, { input })).createUser!
  const log = vi.spyOn(console, 'error').mockReturnValue()
  expect(welcomeOwner('ben@x.org')).toBeUndefined()
  expect([users.get(_id)?.isUserSuperAdmin, log.mock.calls[0]?.[1]]).toEqual([undefined, expect.stringContaining('not confirmed')])
  users.update(_id, { isVerified: true })
  welcomeOwner('ben@x.org')
  expect(users.get(_id)?.isUserSuperAdmin).toBe(true)
})
