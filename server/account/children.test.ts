import { AttachedCard } from 'qv-core/graphql/card/generated/mutations'
import { GetCardByURL } from 'qv-core/graphql/card/generated/queries'
import { AddUserToMessageThread, CreateMessageThread } from 'qv-core/graphql/message/generated/mutations'
import { GetUserMessageThreads } from 'qv-core/graphql/message/generated/queries'
import { RunSearchJob } from 'qv-core/graphql/search/generated/queries'
import {
  AddGroupToUser,
  AddPhoneToUser,
  AddUserToGroup,
  ClaimEphemeralAccount,
  CreateChildUser,
  CreateChildVerificationCode,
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
  CurrentUserSimple,
  GetChildrenAccounts,
  GetNumberOfUsersForCode,
  GuardianOfVerificationCode,
  SearchNetwork,
  UserPageSimple,
  ValidateChildVerificationCode,
} from 'qv-core/graphql/user/generated/queries'
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { threads } from '../conversation/threadRecords'
import { createGroup } from '../group/changes'
import { messagesTo } from '../mail/sendMail'
import { openDatabase } from '../store/database'
import { feedUrl, type GroupRecord, memberships, pairId, users } from '../store/records'
import { ask } from '../testing/api'
import { skipIdentityCheck } from '../testing/person'
import { createAccount } from './accounts'
import { createToken, readSession, readToken, type Session } from './session'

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

test('a guardian with a confirmed address can create children and decides what they may do', async () => {
  await expect(child(guardian, 'Kim')).rejects.toThrow('verify your email')
  users.update(guardian, { isVerified: true })
  const [kim, lou] = [await child(guardian, 'Kim'), await child(guardian, 'Lou')]
  expect(await children(guardian)).toEqual([kim, lou])
  expect(readToken((await playAs(guardian, kim)).loginToChildAccount!.token!)).toBe(kim)
  await expect(playAs(kim, lou)).rejects.toThrow('not one of your children')
  await ask(guardian, UpdatePermissions, { input: { featureSets: [SIBLINGS_MAY_SWITCH] } })
  expect(readToken((await playAs(kim, lou)).loginToChildAccount!.token!)).toBe(lou)

  const rename = (by: string, full_name: string) => ask(by, UpdateUser, { _id: kim, full_name })
  expect((await rename(kim, 'Batman')).updateUser!.profile!.full_name).toBe('Kim')
  await ask(guardian, UpdateChildPermissions, { input: { childId: kim, featureSets: ['feature_sfl_edit_name'] } })
  expect((await rename(kim, 'Batman')).updateUser!.profile!.full_name).toBe('Batman')

  const eve = await guardianOf(undefined, 'eve')
  await expect(ask(eve, DeactivateAccount, { userId: lou })).rejects.toThrow("can't")
  // The child may have got the device while the guardian was logged in.
  await expect(ask(guardian, DeactivateAccount, { userId: lou })).rejects.toThrow('confirm that it is you')
  skipIdentityCheck(guardian)
  await ask(guardian, DeactivateAccount, { userId: lou })
  expect(await children(guardian)).toEqual([kim])
})

test('others see the new name that a guardian gives to a hero', async () => {
  users.update(guardian, { isVerified: true })
  const kim = await child(guardian, 'Kim Fischer')
  const { updateUser } = await ask(guardian, UpdateUser, { _id: kim, simple: { name: 'Batman', age: 8 } })
  expect(updateUser!.profile!.full_name).toBe('Batman')
})

test('a permission that the guardian has withdrawn on another device stays withdrawn', async () => {
  users.update(guardian, { isVerified: true })
  const kim = await child(guardian, 'Kim')
  const before = ['feature_sfl_share_photos', 'feature_sfl_edit_name']
  const save = (...featureSets: string[]) => ask(guardian, UpdateChildPermissions, { input: { childId: kim, featureSets }, before })
  users.update(kim, { featureSets: before })
  await save('feature_sfl_edit_name')
  await save('feature_sfl_share_photos')
  expect(users.get(kim)?.featureSets).toEqual([])
})

const newCode = async (by: string) =>
  (await ask(by, CreateChildVerificationCode)).createChildVerificationCode!.childVerificationCodes!.at(-1)!

test("links in emails about a guardian's address change lead to the quest edition", async () => {
  users.update(guardian, { isVerified: true })
  skipIdentityCheck(guardian)
  await ask(guardian, UpdateUser, { _id: guardian, email: 'gwendolyn@x.org' })
  expect(messagesTo('gwendolyn@x.org')[0]!.text).toContain('/verify-guardian/')
  expect(messagesTo('gwen@x.org')[0]!.text).toContain('/sfl/reset-password/')
})

test('guardians with a confirmed address can create up to ten class codes, and delete them', async () => {
  await expect(newCode(guardian)).rejects.toThrow('verify your email')
  users.update(guardian, { isVerified: true })
  const codes: string[] = []
  for (let number = 0; number < 10; number++) codes.push(await newCode(guardian))
  expect(new Set(codes).size).toBe(10)
  await expect(newCode(guardian)).rejects.toThrow('10 codes already')

  const keep = (childVerificationCodes: string[]) => ask(guardian, UpdateUserChildVerificationCodes, { childVerificationCodes })
  const kim = await child(undefined, 'Kim', codes[1])
  await keep([codes[0]!, 'OWLA'])
  expect((await ask(guardian, UserPageSimple, { _id: guardian })).userPage!.user!.childVerificationCodes).toEqual([codes[0]])
  await expect(child(undefined, 'Kim', codes[1])).rejects.toThrow('Invalid Code')
  expect(users.get(kim)?.guardian).toBe(guardian)
})

test('deleting a class code keeps one that was created on another device meanwhile', async () => {
  users.update(guardian, { isVerified: true })
  const [old, created] = [await newCode(guardian), await newCode(guardian)]
  await ask(guardian, UpdateUserChildVerificationCodes, { childVerificationCodes: [], before: [old] })
  expect((await ask(guardian, UserPageSimple, { _id: guardian })).userPage!.user!.childVerificationCodes).toEqual([created])
})

test("a child who signs up with a guardian's class code belongs to that guardian, but isn't a sibling of the guardian's other children", async () => {
  users.update(guardian, { isVerified: true })
  const code = await newCode(guardian)
  const typedCode = ` ${code.toLowerCase()}`
  expect((await ask(undefined, ValidateChildVerificationCode, { code: typedCode })).validateChildVerificationCode).toBe(true)
  expect((await ask(undefined, GuardianOfVerificationCode, { code: typedCode })).guardianOfVerificationCode).toBe('gwen')
  await expect(child(undefined, 'Kim', 'wasps')).rejects.toThrow('Invalid Code')
  const kim = await child(undefined, 'Kim', typedCode)
  // Kim has signed up twice, and the guardian deletes the second hero.
  const duplicate = await child(undefined, 'Kim', typedCode)
  skipIdentityCheck(guardian)
  await ask(guardian, DeactivateAccount, { userId: duplicate })
  expect((await ask(guardian, GetNumberOfUsersForCode, { code })).getNumberOfUsersForCode).toBe(1)

  const guardianSeenBy = async (who: string) => (await ask(who, UserPageSimple, { _id: guardian })).userPage!.user
  expect(await guardianSeenBy(guardian)).toMatchObject({ childVerificationCodes: [code] })
  // Anybody may have got hold of the code, so these children don't see the guardian's contact details.
  expect(await guardianSeenBy(kim)).toMatchObject({ childVerificationCodes: null, profile: { email: null } })
  await ask(guardian, UpdatePermissions, { input: { featureSets: [SIBLINGS_MAY_SWITCH] } })
  const lou = await child(guardian, 'Lou')
  await expect(playAs(kim, lou)).rejects.toThrow('not one of your children')
  await expect(playAs(lou, kim)).rejects.toThrow('not one of your children')
  expect(await children(lou)).toEqual([lou])
  expect(await guardianSeenBy(lou)).toMatchObject({ profile: { email: 'gwen@x.org' } })
})

test('children of a class can switch accounts on a device where their teacher has logged in, if the teacher allows it', async () => {
  users.update(guardian, { isVerified: true })
  const [code, otherCode] = [await newCode(guardian), await newCode(guardian)]
  const [kim, pat, lou] = [
    await child(undefined, 'Kim', code),
    await child(undefined, 'Pat', code),
    await child(undefined, 'Lou', otherCode),
  ]
  const own = await child(guardian, 'Max')
  const openedByTeacher = readSession((await playAs(guardian, kim)).loginToChildAccount!.token!)
  const heroes = async (session?: Session) =>
    (await ask(kim, GetChildrenAccounts, {}, session)).getChildrenAccounts!.results!.map((hero) => hero!.profile!.full_name)
  const switchTo = (childId: string, session?: Session) => ask(kim, LoginToChildAccount, { input: { childId } }, session)
  const mayOpenSwitcher = async (session?: Session) =>
    (await ask(kim, CurrentUserSimple, {}, session)).currentUser!.guardianAccount!.featureSets?.length === 1

  expect([await heroes(openedByTeacher), await mayOpenSwitcher(openedByTeacher)]).toEqual([[], false])
  await expect(switchTo(pat, openedByTeacher)).rejects.toThrow('not one of your children')

  await ask(guardian, UpdatePermissions, { input: { featureSets: [SIBLINGS_MAY_SWITCH] } })
  expect([await heroes(openedByTeacher), await mayOpenSwitcher(openedByTeacher)]).toEqual([['Kim', 'Pat'], true])
  const next = readSession((await switchTo(pat, openedByTeacher)).loginToChildAccount!.token!)
  expect(next).toMatchObject({ userId: pat, guardian })
  for (const other of [lou, own]) await expect(switchTo(other, openedByTeacher)).rejects.toThrow('not one of your children')

  const signUpHere = await ask(kim, CreateChildUser, { input: { name: 'Mia' }, childVerificationCode: code }, openedByTeacher)
  expect(readSession(signUpHere.createChildUser!.token!)).toMatchObject({ guardian })

  // In a session that the teacher didn't open, the child can't switch.
  expect([await heroes(), await mayOpenSwitcher()]).toEqual([[], false])
  await expect(switchTo(pat)).rejects.toThrow('not one of your children')
})

test("guests of the quest edition need a guardian or a class code to keep their account, while other guests don't", async () => {
  const createGuest = async () => readToken((await ask(undefined, CreateEphemeralUser)).createEphemeralUser!.token!)!
  const claim = (who: string, email = 'kim@x.org') => ask(who, ClaimEphemeralAccount, { email, password: PASSWORD })
  const [kim, lou] = [await createGuest(), await createGuest()]
  await expect(claim(kim)).rejects.toThrow('stays with a guardian')
  const eve = await guardianOf(kim, 'eve', true)
  users.update(guardian, { isVerified: true })
  await ask(lou, RetainEphemeralUserAsChildAccount, { code: await newCode(guardian) })
  const typeOf = (id: string) => [users.get(id)!.type, users.get(id)!.guardian]
  expect([kim, lou].map(typeOf)).toEqual([
    ['child', eve],
    ['child', guardian],
  ])
  await expect(claim(lou)).rejects.toThrow('already been claimed')

  const guest = createAccount({ type: 'ephemeral', profile: { full_name: 'Tess' } })._id
  await expect(ask(guest, UpdateUser, { _id: guest, simple: { name: 'Tess', age: 9 } })).rejects.toThrow('claim your account')
  await expect(claim(guest, 'gwen@x.org')).rejects.toThrow('Email already exists')
  await claim(guest)
  expect(typeOf(guest)).toEqual(['normal', undefined])
})

test("a guardian's password change ends the sessions that they opened for children, but not those that pupils started themselves", async () => {
  users.update(guardian, { isVerified: true })
  const ownToken = (await ask(undefined, CreateChildUser, { input: { name: 'Pat' }, childVerificationCode: await newCode(guardian) }))
    .createChildUser!.token!
  const [kim, pat] = [await child(guardian, 'Kim'), readToken(ownToken)!]
  const tokens = await Promise.all([kim, pat].map(async (id) => (await playAs(guardian, id)).loginToChildAccount!.token!))
  const renewed = tokens.map((token) => createToken(readToken(token)!, readSession(token)))
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 1000 })
  const passwords = { oldPassword: PASSWORD, newPassword: 'Kingfisher-9', newPasswordConfirmation: 'Kingfisher-9' }
  await ask(guardian, UpdatePassword, passwords)
  vi.useRealTimers()
  expect([...tokens, ...renewed].map(readToken)).toEqual([undefined, undefined, undefined, undefined])
  expect(readToken(ownToken)).toBe(pat)
})

test('a guest of the quest edition is protected like a child: no contacts, no groups, no change of name', async () => {
  const player = readToken((await ask(undefined, CreateEphemeralUser)).createEphemeralUser!.token!)!
  const club = createGroup(users.get(guardian)!, { name: 'Club', settings: { protectionLevel: 'public' } })
  for (const [who, whom] of [
    [player, guardian],
    [guardian, player],
  ])
    await expect(ask(who, CreateMessageThread, { input: { participants: [who, whom] } })).rejects.toThrow(
      "can't send messages to this person",
    )
  await expect(ask(player, AddUserToGroup, { groupId: club._id, userId: player })).rejects.toThrow('ask your guardian')
  const { updateUser } = await ask(player, UpdateUser, { _id: player, full_name: 'Batman', simple: null })
  expect(updateUser!.profile).toMatchObject({ full_name: 'Hero', simple: { name: 'Hero' } })
})

describe('direct API calls by a child', () => {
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
    club = createGroup(users.get(stranger)!, {
      name: 'Club',
      settings: { protectionLevel: 'public', shortCode: 'CLUB', groupChatroom: true },
    })
  })
  const join = (by: string, userId: string) => ask(by, AddUserToGroup, { groupId: club._id, userId })
  const startConversation = (...participants: string[]) => ask(kim, CreateMessageThread, { input: { participants } })
  const connect = (by: string, userId: string) => ask(by, UpdateConnection, { userId, action: 'requestConnection' })
  const passwords = { oldPassword: PASSWORD, newPassword: 'Kingfisher-9', newPasswordConfirmation: 'Kingfisher-9' }

  test.each<[string, () => Promise<unknown>]>([
    ['change the name of their guardian', () => ask(kim, UpdateUser, { _id: guardian, full_name: 'Kim' })],
    ['change the password of their guardian', () => ask(kim, UpdatePassword, passwords)],
    ['change the settings of their guardian', () => ask(kim, UpdatePermissions, { input: { featureSets: [SIBLINGS_MAY_SWITCH] } })],
    [
      'change their own permissions',
      () => ask(kim, UpdateChildPermissions, { input: { childId: kim, featureSets: ['feature_sfl_edit_name'] } }),
    ],
    ['create sign-up codes', () => newCode(kim)],
    ['set an email address', () => ask(kim, UpdateUser, { _id: kim, email: 'kim@x.org' })],
    ['set a phone number', () => ask(kim, AddPhoneToUser, { input: { phone: '+14155550123', code: '1234' } })],
    ['create a hero', () => child(kim, 'Kimmy')],
    ['change the profile of a sibling', () => ask(kim, UpdateUser, { _id: lou, simple: { name: 'Batman', age: 7 } })],
    ['delete their own account', () => ask(kim, DeactivateAccount)],
    ['delete the account of a sibling', () => ask(kim, DeactivateAccount, { userId: lou })],
    ['delete the account of their guardian', () => ask(kim, DeactivateAccount, { userId: guardian })],
    ['switch to the account of a sibling', () => playAs(kim, lou)],
    ["switch to the account of a stranger's child", () => playAs(kim, strangersChild)],
    ['send messages to a stranger', () => startConversation(kim, stranger)],
    ['start a conversation with their guardian and a stranger', () => startConversation(kim, guardian, stranger)],
    ["send messages to a stranger's child", () => startConversation(kim, strangersChild)],
    ['send a connection request to a stranger', () => connect(kim, stranger)],
    ['get a connection request from a stranger', () => connect(stranger, kim)],
    ['join an open group', () => join(kim, kim)],
    ['join an open group with its code', () => ask(kim, AddGroupToUser, { shortCode: 'CLUB' })],
    [
      'join the chat of an open group by its link',
      () => ask(kim, AddUserToMessageThread, { messageThreadId: threads.first({ group: club._id })!._id }),
    ],
    ['set an impossible age', () => ask(kim, UpdateUser, { _id: kim, simple: { name: 'Kim', age: 900 } })],
    ['read the conversations of their guardian', () => ask(kim, GetUserMessageThreads, { userId: guardian })],
    ['search as their guardian', () => ask(kim, RunSearchJob, { input: { text: 'Max', userId: guardian } })],
  ])("can't %s", async (_, request) => {
    await expect(request()).rejects.toThrow(
      /guardian|can't|yours|your children|possible|wrong|somebody else|themselves|verify|joinable|valid age|of their own/,
    )
  })

  test("a stranger's child can't be found", async () => {
    expect((await ask(kim, UserPageSimple, { _id: strangersChild })).userPage!.user).toBeNull()
    expect((await ask(kim, SearchNetwork, { searchQuery: 'Max' })).listUsers).toEqual([])
    expect((await ask(kim, RunSearchJob, { input: { text: 'Max' } })).runSearchJob!.results!.results).toEqual([])
    expect(await children(kim)).toEqual([])
  })

  test("a child's posts in their own feed are only visible to their family", async () => {
    const { attachedCard } = await ask(kim, AttachedCard, { parentUrl: feedUrl(kim), type: 'text', body: 'My kite' })
    const seenBy = async (who?: string) => (await ask(who, GetCardByURL, { url: attachedCard!.url! })).cardByUrl!.body
    expect([await seenBy(), await seenBy(stranger), await seenBy(guardian)]).toEqual([null, null, 'My kite'])
  })

  test('a child can write to their family, and their guardian can add them to a group', async () => {
    await startConversation(kim, guardian)
    await startConversation(kim, lou)
    await join(guardian, kim)
    expect(memberships.get(pairId(club._id, kim))?.standing).toBe('member')
    expect((await ask(kim, UserPageSimple, { _id: guardian })).userPage!.user!.profile!.email).toBe('gwen@x.org')
  })
})
