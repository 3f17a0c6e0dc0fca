import { ValidateChildVerificationCode } from 'qv-core/graphql/user/generated/queries'
import { expect, test } from 'vitest'
import { knowsPassword } from './account/password'
import { Brake } from './brake'
import { countChange } from './howOften'
import { asCaller } from './http/caller'
import { users } from './records'
import { openDatabase } from './store/database'
import { ask } from './testing'

const TOO_MANY = /^Too many attempts. Please try again in \d+ (seconds|minutes)\.$/

test('so many times are free, then one comes back with each pause', () => {
  asCaller('somebody', () => {
    const brake = new Brake({ times: 3, pause: 60_000 })
    for (let time = 0; time < 3; time++) brake.take('anna', 1, 0)
    expect(() => brake.take('anna', 1, 1000)).toThrow('in 59 seconds')
    brake.take('ben', 1, 1000)
    brake.take('anna', 1, 60_000)
    expect(() => brake.take('anna', 1, 60_000)).toThrow('in 60 seconds')
    for (let time = 0; time < 3; time++) brake.take('anna', 1, 600_000)
    expect(() => brake.take('anna', 1, 600_000)).toThrow()
    brake.giveBack('anna')
    brake.take('anna', 1, 600_000)
  })
})

test('whoever tries out passwords or codes waits, right or wrong, and nobody else does', async () => {
  openDatabase(':memory:')
  const anna = users.insert({ type: 'normal', profile: {}, created: 0 })
  const login = () => knowsPassword('guess', anna)
  for (let time = 0; time < 5; time++) expect(await asCaller('thief', login)).toBe(false)
  await expect(asCaller('thief', login)).rejects.toThrow(TOO_MANY)
  expect(await asCaller('anna', login)).toBe(false)

  const tryCode = () => ask(undefined, ValidateChildVerificationCode, { code: 'BEE' })
  for (let time = 0; time < 300; time++) await asCaller('thief', tryCode)
  await expect(asCaller('thief', tryCode)).rejects.toThrow(TOO_MANY)
  await asCaller('anna', tryCode)
})

test('who has a whole network tries no more often than a few of its places', async () => {
  const anna = users.insert({ type: 'normal', profile: {}, created: 0 })
  const tryFrom = (place: string) => asCaller(place, () => knowsPassword('guess', anna))
  for (let place = 0; place < 20; place++) await tryFrom(`2001:db8:1:${place}`)
  await expect(tryFrom('2001:db8:1:20')).rejects.toThrow(TOO_MANY)
  expect(await tryFrom('2001:db8:2:0')).toBe(false)
})

test('nobody fills the disk with what he changes', () => {
  const newcomer = users.insert({ type: 'normal', profile: {}, created: Date.now() })
  const write = (change = () => {}) => countChange('setWorkflowState', newcomer, { state: 'x'.repeat(1_000_000) }, change)
  const refuse = () => {
    throw new Error('refused')
  }
  asCaller('somebody', () => {
    for (let time = 0; time < 99; time++) {
      expect(() => write(refuse)).toThrow('refused')
      write()
    }
    expect(() => write()).toThrow('written a great deal')
  })
})
