import {
  AddPhoneToUser,
  ClaimEphemeralAccount,
  ConfirmIdentity,
  SendPasswordResetForEmail,
  SendSmsVerificationCode,
  UpdatePassword,
  UpdateUser,
} from 'qv-core/graphql/user/generated/mutations'
import { expect, test, vi } from 'vitest'
import { messagesTo } from '../mail/sendMail'
import { openDatabase } from '../store/database'
import { type UserRecord, users } from '../store/records'
import { ask } from '../testing/api'
import { skipIdentityCheck } from '../testing/person'
import { hashPassword } from './password'

const email = 'vera@x.org'
const phone = '+14155550123'
const PASSWORD = 'correct-horse-7'
const password = await hashPassword(PASSWORD)

const THIEF = { email: 'thief@x.org', phone: '+14155550199', password: 'battery-staple-8' }

const codeTo = (number: string) => /code is (\d{4})/.exec(messagesTo(number)[0]!.text)![1]!

/** Changes that a thief might try at Vera's unlocked device. */
const changes = {
  email: () => ask('vera', UpdateUser, { _id: 'vera', email: THIEF.email }),
  password: () => ask('vera', UpdatePassword, { oldPassword: '', newPassword: THIEF.password, newPasswordConfirmation: THIEF.password }),
  claim: () => ask('vera', ClaimEphemeralAccount, { email: THIEF.email, password: THIEF.password }),
  async phone() {
    await ask('vera', SendSmsVerificationCode, { input: { phone: THIEF.phone } })
    await ask('vera', AddPhoneToUser, { input: { phone: THIEF.phone, code: codeTo(THIEF.phone) } })
  },
}

function signUp(account: Partial<UserRecord>) {
  openDatabase(':memory:')
  users.insert({ _id: 'vera', type: 'normal', profile: { full_name: 'Vera' }, created: Date.now(), ...account })
}

test.each<[string, Partial<UserRecord>, (keyof typeof changes)[]]>([
  ['a phone number', { phone }, ['email', 'phone', 'password']],
  ["a guest's phone number", { phone, type: 'ephemeral' }, ['email', 'phone', 'claim']],
  ['a phone number and a password', { phone, password }, ['email', 'phone', 'password']],
  ['an unconfirmed address', { email, password }, ['email', 'phone', 'password']],
  ['a confirmed address', { email, password, isVerified: true }, ['email', 'phone', 'password']],
  ['a phone number and a confirmed address', { phone, email, isVerified: true }, ['email', 'phone', 'password']],
])(
  'on a device where an account with %s is logged in, nobody can change how it logs in without the password or a code',
  async (_, account, attempts) => {
    signUp(account)
    const before = users.get('vera')
    for (const attempt of attempts) await expect(changes[attempt]()).rejects.toThrow(/confirm that it is you|password is wrong/)
    expect(users.get('vera')).toEqual(before)
    // Nor can an address that was added to a phone account earlier reset the password.
    if (account.isVerified || account.password) return
    users.update('vera', { email: THIEF.email })
    await ask(undefined, SendPasswordResetForEmail, { email: THIEF.email })
    expect(messagesTo(THIEF.email)[0]?.text).not.toContain('/reset/password')
  },
)

test('after entering the password, or a code sent to the phone, a user can make one change to how they log in', async () => {
  const confirm = async (secret: { password?: string; code?: string }) => (await ask('vera', ConfirmIdentity, secret)).confirmIdentity
  signUp({ email, password })
  await expect(confirm({ password: 'wrong-horse-7' })).rejects.toThrow('password is wrong')
  expect(await confirm({ password: PASSWORD })).toBe(users.get('vera')!.identityCheck!.proof)
  // Another client doesn't know the proof.
  await expect(changes.email()).rejects.toThrow('confirm that it is you')
  skipIdentityCheck('vera')
  await changes.email()
  await expect(ask('vera', UpdateUser, { _id: 'vera', email })).rejects.toThrow('confirm that it is you')
  skipIdentityCheck('vera')
  vi.useFakeTimers({ now: Date.now() + 10 * 60_000, toFake: ['Date'] })
  await expect(ask('vera', UpdateUser, { _id: 'vera', email })).rejects.toThrow('confirm that it is you')
  vi.useRealTimers()

  signUp({ phone })
  expect(await confirm({})).toBeNull()
  expect(await confirm({ code: codeTo(phone) })).toBeTruthy()
})
