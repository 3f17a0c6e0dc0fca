import { once } from 'node:events'
import { mkdtemp, rm } from 'node:fs/promises'
import { request } from 'node:http'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { print } from 'graphql'
import { AddOrganization } from 'qv-core/graphql/organization/generated/mutations'
import { OrganizationById } from 'qv-core/graphql/organization/generated/queries'
import {
  AddPhoneToUser,
  BulkGenerateUsersFromCsv,
  CreateUser,
  DeactivateAccount,
  ReactivateAccount,
  ResetPasswordWithToken,
  SendPasswordResetForEmail,
  SendSmsVerificationCode,
  SendVerifyEmail,
  UpdatePassword,
  UpdateUser,
  VerifyEmail,
  VerifySmsCode,
} from 'qv-core/graphql/user/generated/mutations'
import {
  EmailToVerify,
  GetClaimAccountUserInfo,
  User,
  UserPageSimple,
  ValidateUserEmail,
  ValidateUsername,
} from 'qv-core/graphql/user/generated/queries'
import type { AccountImport } from 'qv-core/rules/accountImport'
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { storeFile, urlOfFile } from '../files/fileStore'
import { runAsCaller } from '../http/caller'
import { startServer } from '../http/server'
import { rateLimits } from '../limits/rateLimits'
import { linkTo, mailText, messagesTo } from '../mail/sendMail'
import { settings } from '../settings'
import { openDatabase } from '../store/database'
import { cards, users } from '../store/records'
import { ask } from '../testing/api'
import { skipIdentityCheck } from '../testing/person'
import { sendRateLimitedMail } from './emails'
import { createMailToken } from './mailTokens'
import { isCorrectPassword } from './password'
import { readToken } from './session'

const PASSWORD = 'correct-horse-7'
const PHONE = '+1 (415) 555-0123'

let server: Awaited<ReturnType<typeof startServer>>
beforeAll(async () => {
  settings.dataFolder = await mkdtemp(join(tmpdir(), 'accounts-'))
  server = await startServer(0)
})
afterAll(async () => {
  await server.stop()
  await rm(settings.dataFolder, { recursive: true })
})
beforeEach(() => {
  openDatabase(':memory:')
})

async function post(path: string, body: object, token?: string, key = ''): Promise<[number, { token?: string; message?: string }]> {
  const headers = { ...(token && { Authorization: `Bearer ${token}` }), ...(key && { 'Idempotency-Key': key }) }
  const response = await fetch(`http://127.0.0.1:${server.port}${path}`, { method: 'POST', headers, body: JSON.stringify(body) })
  return [response.status, (await response.json()) as object]
}
const login = (email: string, password = PASSWORD) => post('/api/login', { email, password })
const personOf = async (token: string | undefined) =>
  (await post('/graphql', { query: '{ currentUser { _id } }' }, token)) as unknown as [
    number,
    { data?: { currentUser: { _id: string } | null } },
  ]

const signUp = async (input: object = {}, more: object = {}, by?: string) => {
  const account = { email: 'Anna@x.org', password: PASSWORD, username: 'anna', profile: { firstName: 'Anna', lastName: 'Berg' }, ...input }
  const user = (await ask(by, CreateUser, { input: account, ...more })).createUser!
  skipIdentityCheck(user._id)
  return user
}
const tokenIn = (address: string, path: string) => messagesTo(address)[0]!.text.split(`${path}/`)[1]!.split(/[?\s]/)[0]!
const codeTo = (phone: string) => /\d{4}/.exec(messagesTo(phone)[0]!.text)![0]
const wrongCodeFor = (code: string) => String((Number(code) + 1) % 10_000).padStart(4, '0')

test('a new user can log in by email address or username', async () => {
  const { _id } = await signUp()
  for (const name of ['anna@x.org', ' ANNA@x.org ', 'Anna']) {
    const [status, { token }] = await login(name, `${PASSWORD} `)
    expect([status, readToken(token!)]).toEqual([200, _id])
  }
  const [, { token }] = await login('anna')
  const [status, fresh] = await post('/api/login/refresh', {}, token)
  expect([status, readToken(fresh.token!)]).toEqual([200, _id])
  expect((await post('/api/login/migrate', { oldToken: token }))[0]).toBe(200)
  expect([(await ask(undefined, ValidateUsername, { username: 'ANNA' })).validateUsername, users.get(_id)!.password]).toEqual([
    false,
    expect.not.stringContaining(PASSWORD),
  ])
})

test('only logged-in users, and people who are signing up, can add an organization', async () => {
  const add = (who?: string) => ask(who, AddOrganization, { input: { name: 'Mill' } })
  await expect(add()).rejects.toThrow()
  const { _id } = await signUp({ profile: { firstName: 'Anna', newOrganization: ' Mill ' } })
  const organization = users.get(_id)!.profile.organization!
  expect((await ask(_id, OrganizationById, { _id: organization })).organizationById).toMatchObject({ name: 'Mill', createdBy: { _id } })
  expect((await add(_id)).addOrganization!._id).toBe(organization)
})

test.each<[string, string, object, number]>([
  ['a wrong password', '/api/login', { email: 'anna@x.org', password: 'wrong-horse-7' }, 401],
  ['an unknown email address', '/api/login', { email: 'ben@x.org', password: PASSWORD }, 401],
  ['a missing password', '/api/login', { email: 'anna@x.org' }, 401],
  ['a list as the password', '/api/login', { email: 'anna@x.org', password: [PASSWORD] }, 401],
  ['an account that has no password', '/api/login', { email: 'hero', password: '' }, 401],
  ["another hero's guardian", '/api/login', { email: 'anna@x.org', password: PASSWORD, hero: 'hero' }, 403],
  ['a missing phone number', '/api/login/sms/send', {}, 400],
  ['a code that was never sent', '/api/login/sms', { phone: PHONE, code: '0000' }, 400],
  ['a phone number that the client declares verified', '/api/login/sms', { phone: PHONE, alreadyVerified: true }, 401],
  ['a forged token', '/api/login/migrate', { oldToken: 'a.b' }, 401],
  ['a token refresh without a session', '/api/login/refresh', {}, 401],
])('login endpoints reject %s with an error message', async (_what, path, body, status) => {
  const { _id } = await signUp()
  users.update(_id, { phone: '+14155550123' })
  users.insert({ _id: 'hero', type: 'child', guardian: 'gwen', username: 'hero', profile: {}, created: 0 })
  expect(await post(path, body)).toEqual([status, { message: expect.any(String) }])
})

test('signing up with a taken email address returns the error code EMAIL_TAKEN', async () => {
  await signUp()
  const variables = { input: { email: 'anna@x.org', password: PASSWORD } }
  expect((await post('/graphql', { query: print(CreateUser), variables }))[1]).toMatchObject({
    errors: [{ extensions: { code: 'EMAIL_TAKEN' } }],
  })
})

test('after several wrong passwords, further attempts are rejected for a while', async () => {
  await signUp()
  for (let tries = 0; tries < 6; tries++) await login('anna', 'guess-number-1')
  expect((await login('anna'))[0]).toBe(429)
  const later = performance.now() + 31_000
  const clock = vi.spyOn(performance, 'now').mockImplementation(() => later)
  expect((await login('anna'))[0]).toBe(200)
  clock.mockRestore()
})

test('a user can sign up by SMS, and log in once with the same code', async () => {
  const phone = '+14155550123'
  const profile = { firstName: 'Anna', phone: PHONE }
  await expect(signUp({ useSMS: true, profile })).rejects.toThrow('confirm your phone number')
  // The form preselects the United States, so a British number may arrive with the wrong calling code.
  const wrongCountry = await ask(undefined, SendSmsVerificationCode, { input: { phone: '+107700900123' } })
  expect(wrongCountry.sendSmsVerificationCode!.error).toContain('country')
  expect((await ask(undefined, SendSmsVerificationCode, { input: { phone: PHONE } })).sendSmsVerificationCode!.success).toBe(true)
  const code = codeTo(phone)
  await expect(ask(undefined, VerifySmsCode, { input: { phone: PHONE, code: wrongCodeFor(code) } })).rejects.toThrow('wrong')
  const { proof: phoneProof } = (await ask(undefined, VerifySmsCode, { input: { phone: PHONE, code } })).verifySmsCode!

  // Completing the sign-up may take longer than the code is valid.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 60 * 60_000 })
  // Somebody else at the same IP address may know the number.
  await expect(signUp({ useSMS: true, profile })).rejects.toThrow('confirm your phone number')
  const account = await runAsCaller('a phone in another network by now', () => signUp({ useSMS: true, phoneProof, profile }))
  expect(account).toMatchObject({ usedSMS: true, phone })
  const logInWith = (code: string, key?: string) => post('/api/login/sms', { phone: PHONE, code, alreadyVerified: true }, undefined, key)
  expect((await logInWith(wrongCodeFor(code)))[0]).toBe(401)
  const response = await logInWith(code, 'lost')
  expect(response[0]).toBe(200)
  expect(await logInWith(code, 'lost')).toEqual(response)
  expect((await logInWith(code))[0]).toBe(401)
  // Only the owner of the number learns that it has an account.
  expect((await ask(undefined, SendSmsVerificationCode, { input: { phone } })).sendSmsVerificationCode!.success).toBe(true)
  await expect(ask(undefined, VerifySmsCode, { input: { phone, code: codeTo(phone) } })).rejects.toThrow('Phone already exists.')
  vi.useRealTimers()

  const change = (oldPassword: string, newPassword: string) =>
    ask(account._id, UpdatePassword, { oldPassword, newPassword, newPasswordConfirmation: newPassword })
  await change('', PASSWORD)
  await expect(change('', `${PASSWORD}0`)).rejects.toThrow('wrong')
  expect((await login(account.username!))[0]).toBe(200)
})

test("clients that don't ask for a proof can sign up by SMS from the IP address where they confirmed the number", async () => {
  const profile = { firstName: 'Anna', phone: PHONE }
  await ask(undefined, SendSmsVerificationCode, { input: { phone: PHONE } })
  const verify = 'mutation VerifySmsCode($input: SmsVerificationInput!) { verifySmsCode(input: $input) { userId } }'
  await ask(undefined, verify, { input: { phone: PHONE, code: codeTo('+14155550123') } })
  await expect(runAsCaller('thief', () => signUp({ useSMS: true, profile }))).rejects.toThrow('confirm your phone number')
  expect(await signUp({ useSMS: true, profile })).toMatchObject({ usedSMS: true })
})

test("a code for a new phone number expires after three failed attempts, and an email lets the account's owner remove the number", async () => {
  const { _id } = await signUp()
  users.update(_id, { isVerified: true })
  const phone = '+14155550123'
  const requestCode = (caller = 'anna') => runAsCaller(caller, () => ask(_id, SendSmsVerificationCode, { input: { phone } }))
  const addPhone = (code: string) => ask(_id, AddPhoneToUser, { input: { phone, code } })
  await requestCode()
  await requestCode('a colleague in the same office')
  expect(messagesTo(phone)).toHaveLength(1)
  const first = codeTo(phone)
  for (let tries = 0; tries < 3; tries++)
    await runAsCaller(`guesser ${tries}`, () => expect(addPhone(wrongCodeFor(first))).rejects.toThrow('This code is wrong'))
  await expect(addPhone(first)).rejects.toThrow('ask for a new code')
  await requestCode()
  await addPhone(codeTo(phone))
  expect(messagesTo('anna@x.org')[0]!.text).toContain('ending in 123')

  await post('/api/login/sms/send', { phone })
  const [, { token }] = await post('/api/login/sms', { phone, code: codeTo(phone) })
  expect(readToken(token!)).toBe(_id)
  await ask(undefined, ResetPasswordWithToken, {
    token: tokenIn('anna@x.org', '/reset/password'),
    password: 'battery-staple-8',
    passwordConfirm: 'battery-staple-8',
  })
  expect(users.get(_id)!.phone).toBeNull()
})

test("a login attempt with an unregistered phone number doesn't prevent signing up with it", async () => {
  await post('/api/login/sms/send', { phone: PHONE })
  expect(messagesTo('+14155550123')).toEqual([])
  await ask(undefined, SendSmsVerificationCode, { input: { phone: PHONE } })
  await ask(undefined, VerifySmsCode, { input: { phone: PHONE, code: codeTo('+14155550123') } })
})

test("strangers can only guess a few SMS codes of a number, and don't lock out a user whose browser is known", async () => {
  const { _id } = await signUp()
  const phone = '+14155550177'
  users.update(_id, { phone })
  const call = (path: string, body: object, cookie = '') =>
    fetch(`http://127.0.0.1:${server.port}/api/login${path}`, { method: 'POST', headers: { cookie }, body: JSON.stringify(body) })
  const cookie = (await call('', { email: 'anna', password: PASSWORD })).headers.getSetCookie()[0]!.split(';')[0]!
  await call('/sms/send', { phone }, cookie)
  const code = codeTo(phone)
  for (let tries = 0; tries < 5; tries++) await call('/sms', { phone, code: wrongCodeFor(code) })
  expect([(await call('/sms', { phone, code })).status, (await call('/sms', { phone, code }, cookie)).status]).toEqual([400, 200])

  let guesses = 0
  for (let place = 0; place < 30; place++)
    await runAsCaller(`thief ${place % 10}`, async () => {
      await ask(undefined, SendSmsVerificationCode, { input: { phone, forLogin: true } })
      const guess = () => ask(undefined, VerifySmsCode, { input: { phone, code: wrongCodeFor(codeTo(phone)) } })
      for (let tries = 0; tries < 5; tries++) await guess().catch(({ message }) => (guesses += Number(message === 'This code is wrong.')))
    })
  // Strangers get 20 codes, and can guess each three times.
  expect(guesses).toBe(20 * 3)
  // The user gets a new code, even after the last one that a stranger requested has expired.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 11 * 60_000 })
  await call('/sms/send', { phone }, cookie)
  expect((await call('/sms', { phone, code: codeTo(phone) }, cookie)).status).toBe(200)
  vi.useRealTimers()
})

test('a code by SMS that got lost can be requested again after a minute', async () => {
  const phone = '+14155550155'
  const { _id } = await signUp()
  users.update(_id, { phone })
  const requestCode = () => post('/api/login/sms/send', { phone })
  await requestCode()
  await requestCode()
  expect(messagesTo(phone)).toHaveLength(1)

  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 60_000 })
  await requestCode()
  expect(messagesTo(phone)).toHaveLength(2)
  expect((await post('/api/login/sms', { phone, code: codeTo(phone) }))[0]).toBe(200)
  vi.useRealTimers()
})

test('while somebody guesses SMS codes, a login in an unknown browser takes two codes', async () => {
  const phone = '+14155550166'
  const { _id } = await signUp()
  users.update(_id, { phone })
  const requestCode = () => post('/api/login/sms/send', { phone })
  const enterCode = () => post('/api/login/sms', { phone, code: codeTo(phone) })
  await requestCode()
  expect((await enterCode())[0]).toBe(200)

  rateLimits.wrongCodes.record('all', 100)
  await requestCode()
  expect(await enterCode()).toMatchObject([400, { message: expect.stringContaining('a second code') }])
  expect((await enterCode())[0]).toBe(200)
  rateLimits.wrongCodes.reset('all')
})

test("a member who keeps entering correct codes can't use up the text messages of the whole site", async () => {
  const { _id } = await signUp()
  const phone = '+14155550188'
  users.update(_id, { phone, password: null })
  const requestCode = async () => (await ask(_id, SendSmsVerificationCode, { input: { phone } })).sendSmsVerificationCode!
  const enterCodes = async () => {
    while ((await requestCode()).success) await ask(_id, AddPhoneToUser, { input: { phone, code: codeTo(phone) } })
    return requestCode()
  }
  expect((await runAsCaller('anna', enterCodes)).error).toContain('A lot of codes')
  expect(messagesTo(phone)).toHaveLength(20)
})

test("emails triggered by others don't use up the rate limit for a user's own account emails", async () => {
  const { _id } = await signUp()
  const ben = users.insert({ type: 'normal', profile: { full_name: 'Ben' }, created: 0 })
  users.update(_id, { isVerified: true })
  const requestLink = () => ask(undefined, SendPasswordResetForEmail, { email: 'anna@x.org', host: null })
  const sendFromAll = (write: () => unknown) =>
    Promise.all(Array.from({ length: 25 }, (_, at) => runAsCaller(`place ${at % 5}`, async () => write())))
  const newest = () => messagesTo('anna@x.org')[0]!.subject

  await sendFromAll(() => sendRateLimitedMail(ben, 'anna@x.org', mailText`A ticket`, mailText`It is yours.`))
  await runAsCaller('anna', requestLink)
  expect(newest()).toBe('Choose a new password')
  await sendFromAll(requestLink)
  await runAsCaller('place 1', () => ask(_id, UpdateUser, { _id, email: 'thief@x.org' }))
  expect(newest()).toBe('Your email address is about to change')
})

test("SMS login doesn't reveal whether a phone number has an account", async () => {
  const { _id } = await signUp()
  users.update(_id, { phone: '+14155550123' })
  const responsesTo = async (phone: string) => [
    await post('/api/login/sms/send', { phone }),
    await post('/api/login/sms/send', { phone }),
    await post('/api/login/sms', { phone, code: wrongCodeFor(messagesTo(phone)[0] ? codeTo(phone) : '0000') }),
  ]
  expect(await responsesTo('+14155550999')).toEqual(await responsesTo('+14155550123'))
  expect([messagesTo('+14155550999'), messagesTo('+14155550123')].map(({ length }) => length)).toEqual([0, 1])

  // Nor does it reveal this when a limit is reached, for the IP address or for the whole site.
  const requestCode = async (phone: string) =>
    (await ask(undefined, SendSmsVerificationCode, { input: { phone, forLogin: true } })).sendSmsVerificationCode!.success
  users.update(_id, { phone: '+14155550124' })
  const requestBoth = (caller: string) => runAsCaller(caller, () => Promise.all(['+14155550124', '+14155550998'].map(requestCode)))
  for (let end = 100; end < 250; end++) await runAsCaller('thief', () => requestCode(`+14155551${end}`))
  expect(await requestBoth('thief')).toEqual([false, false])
  rateLimits.smsToMembers.record('all', 1000)
  expect(await requestBoth('another thief')).toEqual([false, false])
  rateLimits.smsToMembers.reset('all')
  expect(await requestBoth('another thief')).toEqual([true, true])
})

test("wrong passwords from the same IP address don't lock out a user whose browser is known", async () => {
  await signUp()
  const enter = (password: string, cookie = '') =>
    fetch(`http://127.0.0.1:${server.port}/api/login`, {
      method: 'POST',
      headers: { cookie },
      body: JSON.stringify({ email: 'anna', password }),
    })
  const cookie = (await enter(PASSWORD)).headers.getSetCookie()[0]!.split(';')[0]!
  for (let tries = 0; tries < 8; tries++) await enter('guess-number-1')
  const forged = cookie.replace(/.$/, (last) => (last === 'A' ? 'B' : 'A'))
  expect([(await enter(PASSWORD)).status, (await enter(PASSWORD, forged)).status, (await enter(PASSWORD, cookie)).status]).toEqual([
    429, 429, 200,
  ])
})

test('a password reset link works once and ends all sessions', async () => {
  const { _id } = await signUp()
  const [, { token }] = await login('anna')
  settings.hosts.push('club.example')
  await ask(undefined, SendPasswordResetForEmail, { email: 'nobody@x.org', host: null })
  await ask(undefined, SendPasswordResetForEmail, { email: 'anna@x.org', host: 'evil.example' })
  expect(messagesTo('anna@x.org')[0]!.text).not.toContain('evil')
  await ask(undefined, SendPasswordResetForEmail, { email: 'Anna@x.org', host: 'club.example' })
  expect(messagesTo('anna@x.org')[0]!.text).toContain('https://club.example/reset/password/')

  const reset = (password: string, of = tokenIn('anna@x.org', '/reset/password')) =>
    ask(undefined, ResetPasswordWithToken, { token: of, password, passwordConfirm: password })
  await expect(reset('short-1')).rejects.toThrow('8 to 200 characters')
  await expect(ask(_id, VerifyEmail, { token: tokenIn('anna@x.org', '/reset/password') })).rejects.toThrow('no longer valid')
  await reset('battery-staple-8')
  await expect(reset('battery-staple-9')).rejects.toThrow('no longer valid')
  expect([(await login('anna'))[0], (await login('anna', 'battery-staple-8'))[0], (await personOf(token))[0]]).toEqual([401, 200, 401])
})

test.each([
  ['removes a phone number that was added this week, and tells the owner', 6, null, 'Your phone number was removed'],
  ['keeps a phone number that was added earlier', 8, '+14155550123', 'Choose a new password'],
  ['keeps the phone number with which the account was created', null, '+14155550123', 'Choose a new password'],
])('a password reset by email %s', async (_, days, phone, newest) => {
  const { _id } = await signUp()
  const phoneAdded = days && Date.now() - days * 24 * 60 * 60_000
  users.update(_id, { isVerified: true, phone: '+14155550123', phoneAdded })
  await ask(undefined, SendPasswordResetForEmail, { email: 'anna@x.org', host: null })
  const token = tokenIn('anna@x.org', '/reset/password')
  await ask(undefined, ResetPasswordWithToken, { token, password: 'battery-staple-8', passwordConfirm: 'battery-staple-8' })
  expect([users.get(_id)!.phone, messagesTo('anna@x.org')[0]!.subject]).toEqual([phone, newest])
})

test('a login or token refresh fails if the password changes while it is in progress', async () => {
  const { _id } = await signUp()
  const headers = { Authorization: `Bearer ${(await login('anna'))[1].token}`, 'Content-Length': 2 }
  const renewal = request({ port: server.port, path: '/api/login/refresh', method: 'POST', headers })
  renewal.write('{')
  // Once this login is answered, the server has also received the start of the refresh request.
  await login('anna')
  const isRight = isCorrectPassword(PASSWORD, users.get(_id))
  users.update(_id, { password: 'another', sessionsFrom: Date.now() + 1 })
  renewal.end('}')
  const [{ statusCode }] = await once(renewal, 'response')
  expect([statusCode, await isRight]).toEqual([401, false])
})

test('logging out ends the session including its renewed tokens, but no other session', async () => {
  await signUp()
  const [first, other] = [(await login('anna'))[1].token, (await login('anna'))[1].token]
  const renewed = (await post('/api/login/refresh', {}, first))[1].token
  expect((await post('/api/login/end', {}, renewed))[0]).toBe(200)
  expect((await Promise.all([first, renewed, other].map(personOf))).map(([status]) => status)).toEqual([401, 401, 200])
})

test('a login after a password change works even if the clock was set back', async () => {
  const { _id } = await signUp()
  users.update(_id, { sessionsFrom: Date.now() + 60_000 })
  expect((await personOf((await login('anna'))[1].token))[0]).toBe(200)
})

test('a password change ends all sessions, including the one that made it', async () => {
  const { _id } = await signUp()
  const [, other] = await login('anna')
  const [, own] = await login('anna')
  const change = (oldPassword: string) => {
    const variables = { oldPassword, newPassword: 'battery-staple-8', newPasswordConfirmation: 'battery-staple-8' }
    return post('/graphql', { query: print(UpdatePassword), variables }, own.token)
  }
  expect(await change('wrong-horse-7')).toMatchObject([200, { errors: [{ message: 'The current password is wrong.' }] }])
  await change(PASSWORD)
  const [, latest] = await login(_id, 'battery-staple-8')
  const logins = [other, own, latest].map(({ token }) => personOf(token))
  expect((await Promise.all(logins)).map(([status]) => status)).toEqual([401, 401, 200])
})

test('a confirmed email address is only replaced once the new one is confirmed, and can be restored for a while', async () => {
  const { _id } = await signUp()
  const move = (email: string) => {
    skipIdentityCheck(_id)
    return ask(_id, UpdateUser, { _id, email })
  }
  await move('anne@x.org')
  expect(users.get(_id)).toMatchObject({ email: 'anne@x.org', isVerified: false })
  await ask(_id, VerifyEmail, { token: tokenIn('anne@x.org', '/verify-email') })

  await move('thief@x.org')
  expect(users.get(_id)).toMatchObject({ email: 'anne@x.org', isVerified: true })
  // The first warning has expired. Another one is sent when the address changes.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 7 * 24 * 60 * 60_000 - 1000 })
  await ask(_id, VerifyEmail, { token: tokenIn('thief@x.org', '/verify-email') })
  vi.setSystemTime(Date.now() + 60 * 60_000)
  expect(users.get(_id)).toMatchObject({ email: 'thief@x.org', isVerified: true })
  await ask(undefined, SendPasswordResetForEmail, { email: 'thief@x.org' })
  const restoreToken = tokenIn('anne@x.org', '/reset/password')
  const reset = (password: string, token = tokenIn('thief@x.org', '/reset/password')) =>
    runAsCaller('anna', () => ask(_id, ResetPasswordWithToken, { token, password, passwordConfirm: password }))
  await reset('battery-staple-8')

  // Anna's link stays valid after the thief has reset the password again and used up the account's rate limits, and after a new account has
  // taken her old address.
  for (const limiter of Object.values(rateLimits)) limiter.record(_id, 1_000_000_000)
  await move('accomplice@x.org')
  await reset('battery-staple-8')
  await signUp({ email: 'anne@x.org', username: 'thief' })
  const thiefToken = tokenIn('thief@x.org', '/reset/password')

  await reset('battery-staple-9', restoreToken)
  expect(users.get(_id)).toMatchObject({ email: 'anne@x.org', isVerified: true })
  await expect(reset('battery-staple-8', thiefToken)).rejects.toThrow('no longer valid')
  expect((await login('anna', 'battery-staple-9'))[0]).toBe(200)
  await expect(reset('battery-staple-8', restoreToken)).rejects.toThrow('no longer valid')
  vi.useRealTimers()
})

test.each(['with a reset link', 'in the settings'])(
  'a new password, chosen %s, invalidates an email address that was requested with the old one',
  async (where) => {
    const { _id } = await signUp()
    users.update(_id, { isVerified: true })
    await ask(_id, UpdateUser, { _id, email: 'thief@x.org' })
    const token = tokenIn('thief@x.org', '/verify-email')
    expect((await ask(_id, EmailToVerify, { token })).emailToVerify).toBe('thief@x.org')
    const password = 'battery-staple-8'
    await ask(undefined, SendPasswordResetForEmail, { email: 'anna@x.org' })
    if (where === 'in the settings')
      await ask(_id, UpdatePassword, { oldPassword: PASSWORD, newPassword: password, newPasswordConfirmation: password })
    else await ask(_id, ResetPasswordWithToken, { token: tokenIn('anna@x.org', '/reset/password'), password, passwordConfirm: password })
    await expect(ask(_id, VerifyEmail, { token })).rejects.toThrow('no longer valid')
  },
)

test('a user who requests a new email address and then changes their password can still confirm the address', async () => {
  const { _id } = await signUp()
  users.update(_id, { isVerified: true })
  const session = { id: 'laptop', userId: _id, issued: Date.now() }
  await ask(_id, UpdateUser, { _id, email: 'anne@x.org' }, session)
  const newPassword = 'battery-staple-8'
  await ask(_id, UpdatePassword, { oldPassword: PASSWORD, newPassword, newPasswordConfirmation: newPassword }, session)
  await ask(_id, VerifyEmail, { token: tokenIn('anne@x.org', '/verify-email') })
  expect(users.get(_id)!.email).toBe('anne@x.org')
})

test('an unconfirmed email address that is added to an account without one gets no link to reset the password', async () => {
  const { _id } = await signUp()
  users.update(_id, { password: null, email: null, phone: '+14155550123' })
  await ask(_id, UpdateUser, { _id, email: 'thief@x.org' })
  const token = tokenIn('thief@x.org', '/verify-email')
  await ask(undefined, SendPasswordResetForEmail, { email: 'thief@x.org' })
  expect(messagesTo('thief@x.org').map(({ subject }) => subject)).toEqual([
    'Please log in with a code by SMS',
    'Confirm your email address',
  ])
  await ask(_id, VerifyEmail, { token })
  await ask(undefined, SendPasswordResetForEmail, { email: 'thief@x.org' })
  expect(messagesTo('thief@x.org')[0]!.subject).toBe('Choose a new password')
})

test('the owner of an email address can sign up with it if another account has added, but not confirmed it', async () => {
  const { _id } = await signUp({ email: 'carl@x.org', username: 'carl' })
  users.update(_id, { password: null, email: null, phone: '+14155550123' })
  await ask(_id, UpdateUser, { _id, email: 'anna@x.org' })
  const token = tokenIn('anna@x.org', '/verify-email')
  expect((await ask(undefined, ValidateUserEmail, { email: 'anna@x.org' })).validateUserEmail).toBe(true)
  // Emails that the other account has requested don't use up the limit for those of the owner.
  for (let time = 0; time < 25; time++) await runAsCaller(`place ${time % 5}`, () => ask(_id, SendVerifyEmail, { email: 'anna@x.org' }))
  const before = messagesTo('anna@x.org').length
  const anna = await signUp()
  expect(messagesTo('anna@x.org')).toHaveLength(before + 1)
  expect([users.get(_id)!.email, users.first({ email: 'anna@x.org' })!._id]).toEqual([null, anna._id])
  await expect(ask(_id, VerifyEmail, { token })).rejects.toThrow('no longer valid')
  await expect(ask(_id, UpdateUser, { _id, email: 'anna@x.org' })).rejects.toThrow('Email already exists')
})

test('a user can change their email address to one that another account has added, but not confirmed', async () => {
  const { _id } = await signUp({ email: 'carl@x.org', username: 'carl' })
  users.update(_id, { phone: '+14155550123' })
  const anna = await signUp()
  const change = () => ask(anna._id, UpdateUser, { _id: anna._id, email: 'carl@x.org' })
  users.update(anna._id, { identityCheck: null })
  await expect(change()).rejects.toThrow('confirm that it is you')
  expect(users.get(_id)!.email).toBe('carl@x.org')
  skipIdentityCheck(anna._id)
  await change()
  expect([users.get(_id)!.email, users.get(anna._id)!.email]).toEqual([null, 'carl@x.org'])
})

test('the link to confirm an email address opens the site that requested it, or else the site that the user belongs to', async () => {
  settings.questUrl = 'https://quest.example'
  const email = 'anne@x.org'
  for (const [account, host, link] of [
    [{}, undefined, 'http://localhost:4000/verify-email/'],
    [{}, 'skyforge', 'https://quest.example/verify-guardian/'],
    [{ type: 'guardian' }, undefined, 'https://quest.example/verify-guardian/'],
    [{}, 'quest.example', 'https://quest.example/verify-guardian/'],
    [{ type: 'guardian' }, 'localhost:4000', 'http://localhost:4000/verify-email/'],
  ] as const) {
    openDatabase(':memory:')
    const { _id } = await signUp()
    users.update(_id, account)
    if (host) await ask(_id, SendVerifyEmail, { email: 'anna@x.org', host })
    else await ask(_id, UpdateUser, { _id, email })
    expect(messagesTo(host ? 'anna@x.org' : email)[0]!.text).toContain(link)
  }
  settings.questUrl = undefined
})

test('links in emails end with a letter, because email programs leave out final punctuation', () => {
  openDatabase(':memory:')
  const tokens = Array.from({ length: 100 }, () => createMailToken('verify', 'anna', 'anna@x.org'))
  expect(tokens.filter((token) => !/[a-z]$/i.test(token))).toEqual([])
})

test('password reset emails are rate limited by caller, so the owner of the address still gets their own', async () => {
  const { _id } = await signUp({ profile: { firstName: 'Anna\n\nDear friend, see https://evil.example/now' } })
  // Emails leave out the names of accounts that are less than a day old.
  users.update(_id, { created: 0 })
  await ask(_id, SendVerifyEmail, { email: 'anna@x.org' })
  expect(messagesTo('anna@x.org')[0]!.text).toContain('Hello Anna Dear friend, see https:// evil. example/now,\n\nPlease')
  const requestEmail = (caller: string, email = 'anna@x.org') =>
    runAsCaller(caller, () => ask(undefined, SendPasswordResetForEmail, { email })).then(
      () => true,
      () => false,
    )
  // The limit doesn't reveal whether the address has an account.
  for (const email of ['anna@x.org', 'nobody@x.org']) {
    const results = []
    for (let time = 0; time < 20; time++) results.push(await requestEmail('thief', email))
    expect(results.filter(Boolean)).toHaveLength(5)
  }
  expect(await requestEmail('anna')).toBe(true)
})

test('an account prepared for somebody else can be claimed with the emailed link', async () => {
  const { _id: author } = await signUp()
  const prepared = await signUp({ email: 'ben@x.org', password: undefined, username: 'Ben Ode', profile: { bio: 'Poet' } }, {}, author)
  expect(await ask(undefined, User, { _id: prepared._id, temp: true })).toMatchObject({
    user: { profile: { full_name: 'Ben Ode', email: null } },
  })
  expect((await ask(undefined, User, { _id: author, temp: true })).user).toBeNull()
  await expect(signUp({ email: 'ben@x.org', username: 'ben' })).rejects.toThrow('Email already exists')

  const claimToken = tokenIn('ben@x.org', '/claim-account')
  expect((await ask(undefined, GetClaimAccountUserInfo, { claimToken, email: 'ben@x.org' })).getClaimAccountUserInfo).toMatchObject({
    _id: prepared._id,
    profile: { email: 'ben@x.org' },
  })
  const claim = (email: string) => signUp({ email, username: 'ben', profile: {} }, { claimInput: { token: claimToken, email } })
  await expect(claim('eve@x.org')).rejects.toThrow('address that the link was sent to')
  expect((await claim('ben@x.org'))._id).toBe(prepared._id)
  expect(users.get(prepared._id)).toMatchObject({ accountStatus: 'active', isVerified: true, profile: { short_bio: 'Poet' } })
  await expect(claim('ben@x.org')).rejects.toThrow('no longer valid')
  expect((await ask(undefined, User, { _id: prepared._id, temp: true })).user).toBeNull()
})

test.each([
  ['creates a new account', false],
  ['claims a prepared account', true],
])('when an anonymous user %s, only their username is stored, not their name or profile', async (_, isPrepared) => {
  const email = 'heron@x.org'
  const known = { firstName: 'Yasmin', lastName: 'Halabi', bio: 'Born in Aleppo' }
  let claimInput: object | undefined
  if (isPrepared) {
    const { _id } = await signUp()
    await signUp({ email, password: undefined, username: 'Yasmin Halabi', profile: known }, {}, _id)
    claimInput = { token: tokenIn(email, '/claim-account'), email }
  }
  const { _id } = await signUp({ email, username: 'NightHeron', isAnonymous: true, profile: known }, { claimInput })
  expect((await ask(_id, User, { _id })).user).toMatchObject({ profile: { full_name: 'NightHeron', short_bio: null } })
  expect(JSON.stringify([users.list(), cards.list()])).not.toMatch(/yasmin|halabi|aleppo/i)
})

test('users can reactivate their own account, but not after a super admin deactivated it', async () => {
  const { _id } = await signUp()
  const { _id: boss } = await signUp({ email: 'boss@x.org', username: 'boss' })
  await expect(ask(_id, DeactivateAccount, { userId: boss })).rejects.toThrow("can't deactivate")
  await ask(_id, DeactivateAccount)
  expect((await login('anna'))[0]).toBe(200)
  expect([(await ask(_id, ReactivateAccount)).reactivateAccount, (await ask(_id, ReactivateAccount)).reactivateAccount]).toEqual([
    true,
    false,
  ])
  users.update(boss, { isUserSuperAdmin: true })
  const seenByBoss = async () => (await ask(boss, UserPageSimple, { _id })).userPage!.user
  await ask(_id, DeactivateAccount)
  expect(await seenByBoss()).toMatchObject({ accountStatus: 'active' })
  await ask(boss, DeactivateAccount, { userId: _id })
  expect((await login('anna'))[0]).toBe(403)
  expect(await seenByBoss()).toMatchObject({ accountStatus: 'inactive', socialActionsAllowed: [] })
  await ask(boss, ReactivateAccount, { userId: _id })
  expect((await login('anna'))[0]).toBe(200)
})

test("a guardian can reactivate their child's account, unless a super admin deactivated it", async () => {
  const { _id: guardian } = await signUp()
  const { _id: boss } = await signUp({ email: 'boss@x.org', username: 'boss' })
  users.update(boss, { isUserSuperAdmin: true })
  const { _id: userId } = users.insert({ type: 'child', guardian, profile: {}, created: 0 })
  const reactivateAfter = async (by: string) => {
    await ask(by, DeactivateAccount, { userId })
    return (await ask(guardian, ReactivateAccount, { userId })).reactivateAccount
  }
  expect([await reactivateAfter(guardian), await reactivateAfter(boss)]).toEqual([true, false])
})

test('accounts are imported from a CSV file, but only from one uploaded to this server', async () => {
  const { _id } = await signUp()
  users.update(_id, { isUserSuperAdmin: true })
  const file = await storeFile(
    'people.csv',
    'text/csv',
    Buffer.from('Email,First name,Last name\nben@x.org,Bén,\x8Aimek\n,,\nanna@x.org,Anna,\nnonsense,,', 'latin1'),
    _id,
  )
  const before = users.count()
  const read = async () =>
    (await ask(_id, BulkGenerateUsersFromCsv, { csvFileUrl: urlOfFile(file) })).bulkGenerateUsersFromCsv as AccountImport
  const { created, refused } = await read()
  expect([created, refused.map(({ line, row }) => `${line}: ${row}`)]).toEqual([1, ['4: anna@x.org, Anna', '5: nonsense']])
  // Importing the same file again creates no accounts.
  expect((await read()).created).toBe(0)
  expect([users.count() - before, users.first({ email: 'ben@x.org' })?.profile.full_name]).toEqual([1, 'Bén Šimek'])
  await expect(ask(_id, BulkGenerateUsersFromCsv, { csvFileUrl: 'http://127.0.0.1/people.csv' })).rejects.toThrow('upload the file')
  expect((await ask(undefined, ValidateUserEmail, { email: 'BEN@x.org' })).validateUserEmail).toBe(false)
})

test('links in unsolicited emails point to the site the recipient uses', async () => {
  const { _id } = await signUp()
  settings.hosts.push('bridge.example')
  const logIn = (Origin: string) =>
    fetch(`http://127.0.0.1:${server.port}/api/login`, {
      method: 'POST',
      headers: { Origin },
      body: JSON.stringify({ email: 'anna', password: PASSWORD }),
    })
  for (const [origin, host] of [
    ['https://bridge.example', 'https://bridge.example'],
    ['https://evil.example', settings.rootUrl],
  ] as const) {
    await logIn(origin)
    expect(linkTo('/home', users.get(_id)!.site).href).toBe(`${host}/home`)
  }
  settings.hosts.pop()
})
