import { AttachedCard } from 'qv-core/graphql/card/generated/mutations'
import { GetCardByURL } from 'qv-core/graphql/card/generated/queries'
import { AddUserToMessageThread, CreateMessageThread } from 'qv-core/graphql/message/generated/mutations'
import { GetUserMessageThreads } from 'qv-core/graphql/message/generated/queries'
import { RunSearchJob } from 'qv-core/graphql/search/generated/queries'
import {
  AddGroupToUser,
  AddUserToGroup,
  ClaimEphemeralAccount,
  CreateChildUser,
  CreateEphemeralUser,
  CreateGuardianAccount,
  DeactivateAccount,
  LoginToChildAccount,
  RetainEphemeralUserAsChildAccount,
  UpdateChildPermissions,
  UpdateConnection,
  UpdatePassword,
  UpdatePermissions,
  UpdateUser,
  UpdateUserChildVerificationCodes,
} from 'qv-core/graphql/user/generated/mutations'
import {
  GetChildrenAccounts,
  GetNumberOfUsersForCode,
  SearchNetwork,
  UserPageSimple,
  ValidateChildVerificationCode,
} from 'qv-core/graphql/user/generated/queries'
import { beforeEach, describe, expect, test } from 'vitest'
import { threads } from '../conversation/thread'
import { makeGroup } from '../group/changes'
import { feedUrlOf, type GroupRecord, memberships, pair, users } from '../records'
import { readToken } from '../session'
import { openDatabase } from '../store/database'
import { ask } from '../testing'

const PASSWORD = 'correct-horse-7'
const SIBLINGS_MAY_SWITCH = 'feature_sfl_allow_siblings_to_switch_accounts'

let guardian: string
beforeEach(async () => {
  openDatabase(':memory:')
  guardian = await guardianOf(undefined, 'gwen')
})

async function guardianOf(by: string | undefined, name: string, retainCurrentEphemeralUserAsChild = false) {
  const input = {
    guardianUser: { email: `${name}@x.org`, password: PASSWORD, profile: { firstName: name } },
    retainCurrentEphemeralUserAsChild,
  }
  return readToken((await ask(by, CreateGuardianAccount, { input })).createGuardianUser!.token!)!
}
const child = async (by: string | undefined, name: string, childVerificationCode?: string) =>
  readToken((await ask(by, CreateChildUser, { input: { name }, childVerificationCode })).createChildUser!.token!)!
const children = async (by: string) => (await ask(by, GetChildrenAccounts)).getChildrenAccounts!.results!.map(({ _id }) => _id)
const playAs = (by: string, childId: string) => ask(by, LoginToChildAccount, { input: { childId } })

test('a guardian with a confirmed address has children, who do as he allows', async () => {
  await expect(child(guardian, 'Kim')).rejects.toThrow('verify your e-mail')
  users.update(guardian, { isVerified: true })
  const [kim, lou] = [await child(guardian, 'Kim'), await child(guardian, 'Lou')]
  expect(await children(guardian)).toEqual([kim, lou])
  expect(readToken((await playAs(guardian, kim)).loginToChildAccount!.token!)).toBe(kim)
  await expect(playAs(kim, lou)).rejects.toThrow('not a child of yours')
  await ask(guardian, UpdatePermissions, { input: { featureSets: [SIBLINGS_MAY_SWITCH] } })
  expect(readToken((await playAs(kim, lou)).loginToChildAccount!.token!)).toBe(lou)

  const rename = (by: string, full_name: string) => ask(by, UpdateUser, { _id: kim, full_name })
  expect((await rename(kim, 'Batman')).updateUser!.profile!.full_name).toBe('Kim')
  await ask(guardian, UpdateChildPermissions, { input: { childId: kim, featureSets: ['feature_sfl_edit_name'] } })
  expect((await rename(kim, 'Batman')).updateUser!.profile!.full_name).toBe('Batman')

  const eve = await guardianOf(undefined, 'eve')
  await expect(ask(eve, DeactivateAccount, { userId: lou })).rejects.toThrow('may not')
  await ask(guardian, DeactivateAccount, { userId: lou })
  expect(await children(guardian)).toEqual([kim])
})

test('a class code belongs to one guardian, and its children to him', async () => {
  const setCodes = (by: string, ...childVerificationCodes: string[]) =>
    ask(by, UpdateUserChildVerificationCodes, { childVerificationCodes })
  await setCodes(guardian, 'bees', 'ants')
  await expect(setCodes(await guardianOf(undefined, 'eve'), 'Bees')).rejects.toThrow('Invalid or Existing code!')
  expect((await ask(undefined, ValidateChildVerificationCode, { code: 'Bees' })).validateChildVerificationCode).toBe(true)
  await expect(child(undefined, 'Kim', 'wasps')).rejects.toThrow('Invalid Code')
  const kim = await child(undefined, 'Kim', ' bees')
  expect((await ask(guardian, GetNumberOfUsersForCode, { code: 'BEES' })).getNumberOfUsersForCode).toBe(1)

  const codesSeenBy = async (who: string) => (await ask(who, UserPageSimple, { _id: guardian })).userPage!.user
  expect(await codesSeenBy(guardian)).toMatchObject({ childVerificationCodes: ['BEES', 'ANTS'] })
  // Anybody may have found the code.
  expect(await codesSeenBy(kim)).toMatchObject({ childVerificationCodes: null, profile: { email: null } })
  users.update(guardian, { isVerified: true })
  await ask(guardian, UpdatePermissions, { input: { featureSets: [SIBLINGS_MAY_SWITCH] } })
  const lou = await child(guardian, 'Lou')
  await expect(playAs(kim, lou)).rejects.toThrow('not a child of yours')
  expect(await codesSeenBy(lou)).toMatchObject({ profile: { email: 'gwen@x.org' } })
})

test('an account of one tap is kept by a guardian, a code or an address', async () => {
  const tap = async () => readToken((await ask(undefined, CreateEphemeralUser)).createEphemeralUser!.token!)!
  const [kept, coded, claimed] = [await tap(), await tap(), await tap()]
  const eve = await guardianOf(kept, 'eve', true)
  await ask(guardian, UpdateUserChildVerificationCodes, { childVerificationCodes: ['BEES'] })
  await ask(coded, RetainEphemeralUserAsChildAccount, { code: 'bees' })
  await expect(ask(claimed, ClaimEphemeralAccount, { email: 'gwen@x.org', password: PASSWORD })).rejects.toThrow('Email already exists')
  await ask(claimed, ClaimEphemeralAccount, { email: 'kim@x.org', password: PASSWORD })
  expect([kept, coded, claimed].map((id) => [users.get(id)!.type, users.get(id)!.guardian])).toEqual([
    ['child', eve],
    ['child', guardian],
    ['normal', undefined],
  ])
  await expect(ask(coded, ClaimEphemeralAccount, { email: 'lou@x.org', password: PASSWORD })).rejects.toThrow('claimed already')
})

test('a guest who plays may be a child: he reaches nobody, joins nothing and keeps his name', async () => {
  const player = readToken((await ask(undefined, CreateEphemeralUser)).createEphemeralUser!.token!)!
  const club = makeGroup(users.get(guardian)!, { name: 'Club', settings: { protectionLevel: 'public' } })
  for (const [who, whom] of [
    [player, guardian],
    [guardian, player],
  ])
    await expect(ask(who, CreateMessageThread, { input: { participants: [who, whom] } })).rejects.toThrow("can't be written to")
  await expect(ask(player, AddUserToGroup, { groupId: club._id, userId: player })).rejects.toThrow('ask your guardian')
  const { updateUser } = await ask(player, UpdateUser, { _id: player, full_name: 'Batman', simple: null })
  expect(updateUser!.profile).toMatchObject({ full_name: 'Hero', simple: { name: 'Hero' } })
})

describe('what a child asks by hand', () => {
  let club: GroupRecord
  let kim: string
  let lou: string
  let stranger: string
  let strangersChild: string
  beforeEach(async () => {
    users.update(guardian, { isVerified: true })
    ;[kim, lou] = [await child(guardian, 'Kim'), await child(guardian, 'Lou')]
    stranger = await guardianOf(undefined, 'eve')
    users.update(stranger, { isVerified: true })
    const input = { name: 'Max', simple: { name: 'Max', age: 8 } }
    strangersChild = readToken((await ask(stranger, CreateChildUser, { input })).createChildUser!.token!)!
    club = makeGroup(users.get(stranger)!, {
      name: 'Club',
      settings: { protectionLevel: 'public', shortCode: 'CLUB', groupChatroom: true },
    })
  })
  const join = (by: string, userId: string) => ask(by, AddUserToGroup, { groupId: club._id, userId })
  const talk = (...participants: string[]) => ask(kim, CreateMessageThread, { input: { participants } })
  const connect = (by: string, userId: string) => ask(by, UpdateConnection, { userId, action: 'requestConnection' })
  const passwords = { oldPassword: PASSWORD, newPassword: 'Kingfisher-9', newPasswordConfirmation: 'Kingfisher-9' }

  test.each<[string, () => Promise<unknown>]>([
    ['to change the name of its guardian', () => ask(kim, UpdateUser, { _id: guardian, full_name: 'Kim' })],
    ['to change the password of its guardian', () => ask(kim, UpdatePassword, passwords)],
    ['to change what its guardian has chosen', () => ask(kim, UpdatePermissions, { input: { featureSets: [SIBLINGS_MAY_SWITCH] } })],
    [
      'to change what it may do',
      () => ask(kim, UpdateChildPermissions, { input: { childId: kim, featureSets: ['feature_sfl_edit_name'] } }),
    ],
    ['to have sign-up codes', () => ask(kim, UpdateUserChildVerificationCodes, { childVerificationCodes: ['KIM'] })],
    ['to make a hero', () => child(kim, 'Kimmy')],
    ['to change a sibling', () => ask(kim, UpdateUser, { _id: lou, simple: { name: 'Batman', age: 7 } })],
    ['to delete a sibling', () => ask(kim, DeactivateAccount, { userId: lou })],
    ['to delete its guardian', () => ask(kim, DeactivateAccount, { userId: guardian })],
    ['to play as a sibling', () => playAs(kim, lou)],
    ["to play as a stranger's child", () => playAs(kim, strangersChild)],
    ['to write to a stranger', () => talk(kim, stranger)],
    ['to write to a stranger beside its guardian', () => talk(kim, guardian, stranger)],
    ["to write to a stranger's child", () => talk(kim, strangersChild)],
    ['to know a stranger', () => connect(kim, stranger)],
    ['to be known by a stranger', () => connect(stranger, kim)],
    ['to join an open group', () => join(kim, kim)],
    ['to join it by its code', () => ask(kim, AddGroupToUser, { shortCode: 'CLUB' })],
    [
      'to join its conversation by the link',
      () => ask(kim, AddUserToMessageThread, { messageThreadId: threads.first({ group: club._id })!._id }),
    ],
    ['to be as old as the hills', () => ask(kim, UpdateUser, { _id: kim, simple: { name: 'Kim', age: 900 } })],
    ['for the conversations of its guardian', () => ask(kim, GetUserMessageThreads, { userId: guardian })],
    ['for what its guardian finds', () => ask(kim, RunSearchJob, { input: { text: 'Max', userId: guardian } })],
  ])('%s is refused', async (_, request) => {
    await expect(request()).rejects.toThrow(
      /guardian|may not|yours|can't be written to|possible|wrong|somebody else|himself|verify|joinable|valid age/,
    )
  })

  test("a stranger's child shows it a name and a face", async () => {
    const { user } = (await ask(kim, UserPageSimple, { _id: strangersChild })).userPage!
    expect(user).toMatchObject({ guardianCode: null, featureSets: null, profile: { full_name: 'Max', simple: { name: 'Max', age: null } } })
    expect((await ask(kim, SearchNetwork, { searchQuery: 'Max' })).listUsers).toEqual([])
    expect((await ask(kim, RunSearchJob, { input: { text: 'Max' } })).runSearchJob!.results!.results).toEqual([])
    expect(await children(kim)).toEqual([])
  })

  test('what it posts in its feed is for its family', async () => {
    const { attachedCard } = await ask(kim, AttachedCard, { parentUrl: feedUrlOf(kim), type: 'text', body: 'My kite' })
    const seenBy = async (who?: string) => (await ask(who, GetCardByURL, { url: attachedCard!.url! })).cardByUrl!.body
    expect([await seenBy(), await seenBy(stranger), await seenBy(guardian)]).toEqual([null, null, 'My kite'])
  })

  test('its family is open to it', async () => {
    await talk(kim, guardian)
    await talk(kim, lou)
    await join(guardian, kim)
    expect(memberships.get(pair(club._id, kim))?.standing).toBe('member')
    expect((await ask(kim, UserPageSimple, { _id: guardian })).userPage!.user!.profile!.email).toBe('gwen@x.org')
  })
})
