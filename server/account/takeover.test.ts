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

/** Steps of a takeover. The thief uses "forgotPassword" on their own device, and takes all other steps on the owner's unlocked device. */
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

const changePassword = (oldPassword: string, newPassword: string) =>
  ask('vera', UpdatePassword, { oldPassword, newPassword, newPasswordConfirmation: newPassword })

test("an owner who reverts a takeover by hand and changes the password invalidates the thief's undo link", async () => {
  signUp({ email, password, isVerified: true })
  await steps.changeEmail()
  await steps.confirmEmail()
  await ask('vera', UpdateUser, { _id: 'vera', email: 'vera@new.org' })
  const token = linkTo(THIEF.email, '/reset/password')!
  await changePassword(OWNER.password, 'correct-horse-8')
  await expect(resetPassword(token, THIEF.password)).rejects.toThrow('no longer valid')
})

test("a thief who has set a password can't invalidate the owner's undo link, which restores the login from before the first change", async () => {
  signUp({ phone })
  await steps.changeEmail()
  await steps.setPassword()
  await changePassword(THIEF.password, 'battery-staple-9')
  const first = linkTo(phone, '/reset/password')!
  await ask('vera', SendSmsVerificationCode, { input: { phone: THIEF.phone } })
  await changePhone(THIEF.phone, 'battery-staple-9')
  await resetPassword(first, OWNER.password)
  expect(users.get('vera')).toMatchObject({ phone, email: null })
})

test('a lost phone gets no undo link if its owner entered the password to replace the number', async () => {
  signUp({ phone, password })
  await ask('vera', UpdateUser, { _id: 'vera', email })
  const token = linkTo(phone, '/reset/password')!
  await changePhone('+14155550177', OWNER.password)
  expect(messagesTo(phone)[0]!.text).toBe('Your account now has the phone number ending in 177.')
  await expect(resetPassword(token, THIEF.password)).rejects.toThrow('no longer valid')
})

test('an undo link sent by email also restores the phone number', async () => {
  signUp({ email, phone, isVerified: true })
  await steps.changePhone()
  await resetPassword(linkTo(email, '/reset/password')!, OWNER.password)
  expect(users.get('vera')).toMatchObject({ email, phone })
})

test('if a newer account has the old phone number, the undo link only sends another link there, which moves the number back', async () => {
  signUp({ phone, phoneAdded: Date.now() })
  await steps.changePhone()
  const newer = users.insert({ type: 'normal', profile: { full_name: 'Vera' }, created: 0, phone })
  await expect(resetPassword(linkTo(phone, '/reset/password')!, OWNER.password)).rejects.toThrow('sent it another link')
  expect([users.get('vera')!.phone, users.get(newer._id)!.phone]).toEqual([THIEF.phone, phone])
  const [message] = messagesTo(phone)
  await resetPassword(message!.text.split('/reset/password/')[1]!, OWNER.password)
  expect([users.get('vera')!.phone, users.get(newer._id)!.phone]).toEqual([phone, null])
})
