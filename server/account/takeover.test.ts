import {
  AddPhoneToUser,
  ClaimEphemeralAccount,
  ResetPasswordWithToken,
  SendPasswordResetForEmail,
  SendSmsVerificationCode,
  UpdatePassword,
  UpdateUser,
  VerifyEmail,
} from 'qv-core/graphql/user/generated/mutations'
import { expect, test } from 'vitest'
import { messagesTo } from '../mail/sendMail'
import { openDatabase } from '../store/database'
import { type UserRecord, users } from '../store/records'
import { ask } from '../testing/api'
import { findAccount } from './accounts'
import { hashPassword, isCorrectPassword } from './password'

const OWNER = { email: 'vera@x.org', phone: '+14155550123', password: 'correct-horse-7' }
const THIEF = { email: 'thief@x.org', phone: '+14155550199', password: 'battery-staple-8' }

const canLogIn = async ({ email, phone, password }: typeof OWNER) =>
  users.first({ phone }) !== undefined || (await isCorrectPassword(password, findAccount(email)))

const linkTo = (address: string, path: string) =>
  messagesTo(address)
    .map(({ text }) => text.split(`${path}/`)[1]?.split(/[?\s]/)[0])
    .findLast(Boolean)

const resetPassword = (token: string, password: string) =>
  ask(undefined, ResetPasswordWithToken, { token, password, passwordConfirm: password })

async function changePhone(phone: string, currentPassword?: string) {
  await ask('vera', SendSmsVerificationCode, { input: { phone } })
  const code = /code is (\d{4})/.exec(messagesTo(phone)[0]!.text)![1]!
  await ask('vera', AddPhoneToUser, { input: { phone, code }, password: currentPassword })
}

/** Steps of a takeover. The thief does the last one on their own device, and all others on the owner's unlocked one. */
const steps = {
  changeEmail: () => ask('vera', UpdateUser, { _id: 'vera', email: THIEF.email }),
  confirmEmail: () => ask('vera', VerifyEmail, { token: linkTo(THIEF.email, '/verify-email')! }),
  setPassword: () => ask('vera', UpdatePassword, { oldPassword: '', newPassword: THIEF.password, newPasswordConfirmation: THIEF.password }),
  claimAccount: () => ask('vera', ClaimEphemeralAccount, { email: THIEF.email, password: THIEF.password }),
  changePhone: () => changePhone(THIEF.phone),
  async forgotPassword() {
    await ask(undefined, SendPasswordResetForEmail, { email: THIEF.email })
    const token = linkTo(THIEF.email, '/reset/password')
    if (token) await resetPassword(token, THIEF.password)
  },
}

const { email, phone } = OWNER
const password = await hashPassword(OWNER.password)

function signUp(account: Partial<UserRecord>) {
  openDatabase(':memory:')
  users.insert({ _id: 'vera', type: 'normal', profile: { full_name: 'Vera' }, created: Date.now(), ...account })
}

test.each<[string, (keyof typeof steps)[], 'refused' | 'undone', Partial<UserRecord>]>([
  ['a phone number', ['changeEmail', 'setPassword'], 'undone', { phone }],
  ['a phone number', ['changeEmail', 'confirmEmail', 'forgotPassword'], 'undone', { phone }],
  ['a phone number', ['changePhone'], 'undone', { phone }],
  ['a phone number', ['changePhone', 'changeEmail', 'confirmEmail', 'forgotPassword'], 'undone', { phone }],
  ['a phone number', ['changeEmail', 'forgotPassword'], 'refused', { phone }],
  ['a phone number, as a guest', ['claimAccount'], 'undone', { phone, type: 'ephemeral' }],
  ['a phone number and a password', ['changeEmail', 'forgotPassword'], 'refused', { phone, password }],
  ['a phone number and a password', ['changeEmail', 'confirmEmail', 'forgotPassword'], 'undone', { phone, password }],
  ['a phone number and a password', ['changePhone'], 'refused', { phone, password }],
  ['a phone number and a password', ['setPassword'], 'refused', { phone, password }],
  ['an unconfirmed address', ['changeEmail', 'forgotPassword'], 'undone', { email, password }],
  ['an unconfirmed address', ['changeEmail', 'confirmEmail', 'forgotPassword'], 'undone', { email, password }],
  ['an unconfirmed address', ['changePhone'], 'refused', { email, password }],
  ['a confirmed address', ['changeEmail', 'forgotPassword'], 'refused', { email, password, isVerified: true }],
  ['a confirmed address', ['changeEmail', 'confirmEmail', 'forgotPassword'], 'undone', { email, password, isVerified: true }],
  ['a phone number and a confirmed address', ['changePhone'], 'undone', { phone, email, isVerified: true }],
  ['a phone number and a confirmed address', ['changeEmail', 'confirmEmail', 'setPassword'], 'undone', { phone, email, isVerified: true }],
])('an account takeover at an unlocked device, where the owner logs in with %s: %j is %s', async (_, actions, outcome, account) => {
  signUp(account)
  const attempt = async () => {
    for (const action of actions) await steps[action]()
  }
  await attempt().catch((error: Error) =>
    expect([outcome, error.message]).toEqual(['refused', expect.stringContaining('password is wrong')]),
  )
  expect(await canLogIn(THIEF)).toBe(outcome === 'undone')
  if (outcome === 'refused') return expect(await canLogIn(OWNER)).toBe(true)

  await resetPassword(linkTo(account.isVerified || !account.phone ? email : phone, '/reset/password')!, OWNER.password)
  expect([await canLogIn(THIEF), await canLogIn(OWNER), users.get('vera')!.newEmail ?? null]).toEqual([false, true, null])
})

test('an owner who restores their address or number by hand sends the thief no link', async () => {
  signUp({ email, password, isVerified: true })
  await steps.changeEmail()
  await steps.confirmEmail()
  await ask('vera', UpdateUser, { _id: 'vera', email })
  expect(messagesTo(THIEF.email)[0]!.subject).toBe('Your email address is about to change')
  expect(linkTo(THIEF.email, '/reset/password')).toBeUndefined()

  signUp({ phone })
  await steps.changePhone()
  await changePhone(phone)
  expect(linkTo(THIEF.phone, '/reset/password')).toBeUndefined()
})

test('a lost phone gets no link after its owner has replaced the number with their password', async () => {
  signUp({ phone, password })
  await changePhone('+14155550177', OWNER.password)
  expect(messagesTo(phone)[0]!.text).toBe('Your account now has the phone number ending in 177.')
})

test('the link in a warning also restores the phone number, and takes it from an account that the owner has created since', async () => {
  signUp({ email, phone, isVerified: true })
  await steps.changePhone()
  await resetPassword(linkTo(email, '/reset/password')!, OWNER.password)
  expect(users.get('vera')).toMatchObject({ email, phone })

  signUp({ phone })
  await steps.changePhone()
  const second = users.insert({ type: 'normal', profile: { full_name: 'Vera' }, created: 0, phone })
  await resetPassword(linkTo(phone, '/reset/password')!, OWNER.password)
  expect([users.get('vera')!.phone, users.get(second._id)!.phone]).toEqual([phone, null])
})
