import { expect, test } from 'vitest'
import { findFaults, placeRefusal } from './customer'

const ben = { name: 'Ben', email: 'Ben@example.org', phoneNumber: '+12025550143' }

test.each([
  [{}, 1, []],
  [{ name: ' ' }, 1, ['name']],
  [{ name: 'b'.repeat(50) }, 1, []],
  [{ name: 'b'.repeat(51) }, 1, ['name']],
  [{ email: 'ben@', phoneNumber: '' }, 1, ['email', 'phoneNumber']],
  [{}, false, ['quantity']],
  [{}, 0, ['quantity']],
] as const)('a customer with %o who buys %s', (typed, quantity, faulty) => {
  expect(Object.keys(findFaults({ ...ben, ...typed }, quantity))).toEqual(faulty)
})

test.each([
  ['Email already exists.', 'email'],
  ['email ALREADY exists', 'email'],
  ['Phone already exists.', 'phoneNumber'],
  ['This is no longer for sale.', undefined],
])('"%s" stands at %s', (refusal, field) => expect(placeRefusal(refusal)).toBe(field))
