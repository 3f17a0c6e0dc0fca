import {
  AddPhoneToUser,
  ClaimEphemeralAccount,
  ConfirmIdentity,
  ResetPasswordWithToken,
  SendPasswordResetForEmail,
  SendSmsVerificationCode,
  UpdatePassword,
  UpdateUser,
  VerifyEmail,
} from 'qv-core/graphql/user/generated/mutations'
import { expect, test, vi } from 'vitest'
import { runAsCaller } from '../http/caller'
import { rateLimits } from '../limits/rateLimits'
import { messagesTo } from '../mail/sendMail'
import { openDatabase } from '../store/database'
import { type UserRecord, users } from '../store/records'
import { ask } from '../testing/api'
import { skipIdentityCheck } from '../testing/person'
import { WEEK } from './mailTokens'
import { hashPassword } from './password'
import { createToken, readToken } from './session'

const email = 'vera@x.org'
const phone = '+14155550123'
const PASSWORD = 'correct-horse-7'
const password = await hashPassword(PASSWORD)

const THIEF = { email: 'thief@x.org', phone: '+14155550199', password: 'battery-staple-8' }

const codeTo = (number: string) => /code is (\d{4})/.exec(messagesTo(number)[0]!.text)![1]!

/** The token in the newest message to this recipient that links to the path, or with `first`, in the oldest. */
function tokenTo(recipient: string, path: string, first = false) {
  const tokens = messagesTo(recipient).flatMap(({ text }) => text.split(`${path}/`)[1]?.split(/[?\s]/)[0] ?? [])
  return tokens.at(first ? -1 : 0)!
}

const reset = (token: string) =>
  ask(undefined, ResetPasswordWithToken, { token, password: THIEF.password, passwordConfirm: THIEF.password })

/** Changes that a thief might try at Vera's unlocked device. */
const changes = {
  email: () => ask('vera', UpdateUser, { _id: 'vera', email: THIEF.email }),
  password: () => ask('vera', UpdatePassword, { oldPassword: '', newPassword: THIEF.password, newPasswordConfirmation: THIEF.password }),
  claim: () => ask('vera', ClaimEphemeralAccount, { email: THIEF.email, password: THIEF.password }),
  async phone() {
    await ask('vera', SendSmsVerificationCode, { input: { phone: THIEF.phone } })
    await ask('vera', AddPhoneToUser, { input: { phone: THIEF.phone, code: codeTo(THIEF.phone) } })
  },
  confirm: () => ask('vera', VerifyEmail, { token: tokenTo(THIEF.email, '/verify-email') }),
  async reset() {
    await ask(undefined, SendPasswordResetForEmail, { email: THIEF.email })
    await reset(tokenTo(THIEF.email, '/reset/password'))
    expect(users.get('vera')!.phone).toBeNull()
  },
}

function signUp(account: Partial<UserRecord>) {
  openDatabase(':memory:')
  users.insert({ _id: 'vera', type: 'normal', profile: { full_name: 'Vera' }, created: Date.now(), ...account })
}

test.each<[string, Partial<UserRecord>]>([
  ['an unconfirmed address', { email }],
  ['a confirmed address', { email, isVerified: true }],
])(
  'on a device where an account with a password and %s is logged in, nobody can change how it logs in without the password',
  async (_, account) => {
    signUp({ ...account, password })
    const before = users.get('vera')
    for (const attempt of ['email', 'phone', 'password'] as const)
      await expect(changes[attempt]()).rejects.toThrow(/confirm that it is you|password is wrong/)
    expect(users.get('vera')).toEqual(before)
  },
)

test('after entering the password, a user can make one change to how they log in', async () => {
  const confirm = async (secret: string) => (await ask('vera', ConfirmIdentity, { password: secret })).confirmIdentity
  signUp({ email, password })
  await expect(confirm('wrong-horse-7')).rejects.toThrow('password is wrong')
  expect(await confirm(PASSWORD)).toBe(users.get('vera')!.identityCheck!.proof)
  // Another client doesn't know the proof.
  await expect(changes.email()).rejects.toThrow('confirm that it is you')
  skipIdentityCheck('vera')
  await changes.email()
  await expect(ask('vera', UpdateUser, { _id: 'vera', email })).rejects.toThrow('confirm that it is you')
  skipIdentityCheck('vera')
  vi.useFakeTimers({ now: Date.now() + 10 * 60_000, toFake: ['Date'] })
  await expect(ask('vera', UpdateUser, { _id: 'vera', email })).rejects.toThrow('confirm that it is you')
  vi.useRealTimers()
})

const undo = (token: string) => ask(undefined, ResetPasswordWithToken, { token, password: '', passwordConfirm: '' })

test.each<[string, Partial<UserRecord>, (keyof typeof changes)[]]>([
  ['a new phone number', {}, ['phone']],
  ['a new phone number, if the password was forgotten', { password }, ['phone']],
  ['a first email address', {}, ['email']],
  ['a first password', {}, ['password']],
  ["a guest's first email address and password", { type: 'ephemeral' }, ['claim']],
  ['a new phone number, email address and password', {}, ['phone', 'email', 'confirm', 'password']],
  ['a new email address with which the phone number was then removed', { phoneAdded: Date.now() }, ['email', 'confirm', 'reset']],
])('if a phone number is the only way to log in, it gets an SMS with a link that undoes %s', async (_, account, attempts) => {
  signUp({ phone, ...account })
  const session = createToken('vera')
  for (const attempt of attempts) await changes[attempt]()
  const token = tokenTo(phone, '/reset/phone', true)
  await undo(token)
  expect(users.get('vera')).toMatchObject({ phone, email: null, password: null, isVerified: false })
  expect(readToken(session)).toBeUndefined()
  await expect(undo(token)).rejects.toThrow('no longer valid')
  // Nor does the link in a warning that the thief has received.
  await expect(reset(tokenTo(THIEF.email, '/reset/password') ?? '-')).rejects.toThrow('no longer valid')
})

test('after several changes of the phone number, the oldest number can still undo them for a week', async () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  signUp({ phone })
  await changes.phone()
  vi.setSystemTime(Date.now() + 1000)
  await ask('vera', SendSmsVerificationCode, { input: { phone: '+14155550188' } })
  await ask('vera', AddPhoneToUser, { input: { phone: '+14155550188', code: codeTo('+14155550188') } })
  await undo(tokenTo(THIEF.phone, '/reset/phone'))
  expect(users.get('vera')!.phone).toBe(THIEF.phone)
  const token = tokenTo(phone, '/reset/phone')
  vi.setSystemTime(Date.now() + WEEK)
  await expect(undo(token)).rejects.toThrow('no longer valid')
  vi.useRealTimers()
  // Somebody else may have signed up with the number meanwhile.
  users.insert({ _id: 'ben', type: 'normal', phone, profile: {}, created: 0 })
  await expect(undo(token)).rejects.toThrow('Another account')
  users.remove('ben')
  await undo(token)
  expect(users.get('vera')!.phone).toBe(phone)
})

test('a phone number gets another warning when an address that was added earlier is confirmed', async () => {
  signUp({ phone })
  await changes.email()
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + WEEK - 1000 })
  await changes.confirm()
  vi.setSystemTime(Date.now() + 2000)
  await changes.phone()
  await undo(tokenTo(phone, '/reset/phone'))
  vi.useRealTimers()
  expect(users.get('vera')!.phone).toBe(phone)
})

test("once owners have their phone number or address back, a thief's link can't undo that", async () => {
  signUp({ phone })
  await changes.phone()
  await ask('vera', SendSmsVerificationCode, { input: { phone } })
  await ask('vera', AddPhoneToUser, { input: { phone, code: codeTo(phone) } })
  await expect(undo(tokenTo(THIEF.phone, '/reset/phone'))).rejects.toThrow('no longer valid')

  signUp({ email, isVerified: true })
  for (const address of [THIEF.email, email]) {
    await ask('vera', UpdateUser, { _id: 'vera', email: address })
    await ask('vera', VerifyEmail, { token: tokenTo(address, '/verify-email') })
  }
  await expect(reset(tokenTo(THIEF.email, '/reset/password'))).rejects.toThrow('no longer valid')
})

test("strangers can't use up the limits for warnings by SMS, and without a warning nothing changes", async () => {
  signUp({ phone })
  for (const limiter of [rateLimits.smsToMembers, rateLimits.smsToOthers]) limiter.record('all', 2000)
  for (const limiter of [rateLimits.codesToOneFromAll, rateLimits.emailsToOneFromAll]) limiter.record(phone, 100)
  await runAsCaller('cafe', changes.password)
  expect(messagesTo(phone)).toHaveLength(1)
  for (const limiter of [rateLimits.smsToMembers, rateLimits.smsToOthers]) limiter.reset('all')

  signUp({ phone })
  rateLimits.smsWarnings.record('all', 250)
  await expect(runAsCaller('cafe', changes.password)).rejects.toThrow('text messages')
  expect(users.get('vera')!.password).toBeUndefined()
  rateLimits.smsWarnings.reset('all')
})
