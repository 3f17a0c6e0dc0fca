import {
  ClaimEphemeralAccount,
  CreateChildUser,
  CreateEphemeralUser,
  CreateGuardianAccount,
  DeactivateAccount,
  LoginToChildAccount,
  RetainEphemeralUserAsChildAccount,
  UpdateChildPermissions,
  UpdatePermissions,
  UpdateUser,
  UpdateUserChildVerificationCodes,
} from 'qv-core/graphql/user/generated/mutations'
import {
  GetChildrenAccounts,
  GetNumberOfUsersForCode,
  UserPageSimple,
  ValidateChildVerificationCode,
} from 'qv-core/graphql/user/generated/queries'
import { beforeEach, expect, test } from 'vitest'
import { users } from '../records'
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
  for (const refused of [
    () => ask(kim, UpdatePermissions, { input: { featureSets: [] } }),
    () => ask(kim, UpdateChildPermissions, { input: { childId: lou, featureSets: [] } }),
    () => ask(kim, UpdateUserChildVerificationCodes, { childVerificationCodes: ['KIM'] }),
    () => ask(kim, DeactivateAccount, { userId: lou }),
    () => ask(eve, DeactivateAccount, { userId: lou }),
  ])
    await expect(refused()).rejects.toThrow(/guardian|may not/)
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
