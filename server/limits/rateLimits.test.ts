import { ValidateChildVerificationCode, ValidateUserEmail } from 'qv-core/graphql/user/generated/queries'
import { beforeAll, expect, test, vi } from 'vitest'
import { isCorrectPassword } from '../account/password'
import { runAsCaller } from '../http/caller'
import { openDatabase } from '../store/database'
import { users } from '../store/records'
import { ask } from '../testing/api'
import { limitMutation } from './mutationLimits'
import { RateLimiter } from './rateLimits'

const TOO_MANY = /^Too many attempts. Please try again in \d+ (seconds|minutes)\.$/

// Stop the clock, or limits could refill on a slow machine.
beforeAll(() => void vi.useFakeTimers({ toFake: ['performance'] }))

test('a rate limiter allows a burst, then refills one token at a time', () => {
  runAsCaller('caller', () => {
    const limiter = new RateLimiter({ burst: 3, refillTime: 60_000 })
    for (let time = 0; time < 3; time++) limiter.consume('anna', 1, 0)
    expect(() => limiter.consume('anna', 1, 1000)).toThrow('in 59 seconds')
    limiter.consume('ben', 1, 1000)
    limiter.consume('anna', 1, 60_000)
    expect(() => limiter.consume('anna', 1, 60_000)).toThrow('in 60 seconds')
    for (let time = 0; time < 3; time++) limiter.consume('anna', 1, 600_000)
    expect(() => limiter.consume('anna', 1, 600_000)).toThrow()
    limiter.refund('anna')
    limiter.consume('anna', 1, 600_000)
  })
})

test('guessing passwords, codes or registered emails is limited per IP address', async () => {
  openDatabase(':memory:')
  const anna = users.insert({ type: 'normal', profile: {}, created: 0 })
  const login = () => isCorrectPassword('guess', anna)
  for (let time = 0; time < 5; time++) expect(await runAsCaller('thief', login)).toBe(false)
  await expect(runAsCaller('thief', login)).rejects.toThrow(TOO_MANY)
  expect(await runAsCaller('anna', login)).toBe(false)

  const tryCode = () => ask(undefined, ValidateChildVerificationCode, { code: 'BEE' })
  for (let time = 0; time < 300; time++) await runAsCaller('thief', tryCode)
  await expect(runAsCaller('thief', tryCode)).rejects.toThrow(TOO_MANY)
  await runAsCaller('anna', tryCode)

  const lookUp = () => ask(undefined, ValidateUserEmail, { email: 'anna@example.org' })
  for (let time = 0; time < 1000; time++) await runAsCaller('thief', lookUp)
  await expect(runAsCaller('thief', lookUp)).rejects.toThrow(TOO_MANY)
  await runAsCaller('anna', lookUp)
})

test('addresses in one IPv6 network share a limit on password attempts', async () => {
  const anna = users.insert({ type: 'normal', profile: {}, created: 0 })
  const tryFrom = (address: string) => runAsCaller(address, () => isCorrectPassword('guess', anna))
  for (let end = 0; end < 20; end++) await tryFrom(`2001:db8:1:${end}`)
  await expect(tryFrom('2001:db8:1:20')).rejects.toThrow(TOO_MANY)
  expect(await tryFrom('2001:db8:2:0')).toBe(false)
})

test('the amount of text that a user can write is limited, and failed mutations are refunded', () => {
  const newcomer = users.insert({ type: 'normal', profile: {}, created: Date.now() })
  const write = (mutate = () => {}) => limitMutation('setWorkflowState', newcomer, { state: 'x'.repeat(1_010_000) }, mutate)
  const fail = () => {
    throw new Error('failed')
  }
  runAsCaller('caller', () => {
    for (let time = 0; time < 99; time++) {
      expect(() => write(fail)).toThrow('failed')
      write()
    }
    expect(() => write()).toThrow('written a lot')
  })
})
