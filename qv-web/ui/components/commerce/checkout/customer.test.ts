import i18next from 'i18next'
import { expect, test } from 'vitest'
import { findCustomerErrors } from './customer'

await i18next.init({ lng: 'en', showSupportNotice: false })

const ben = { name: 'Ben', email: 'Ben@example.org', phoneNumber: '+12025550143' }

test.each([
  [{}, 1, []],
  [{ name: ' ' }, 1, ['name']],
  [{ name: 'b'.repeat(50) }, 1, []],
  [{ name: 'b'.repeat(51) }, 1, ['name']],
  [{ email: 'ben@', phoneNumber: '' }, 1, ['email', 'phoneNumber']],
  [{}, false, ['quantity']],
  [{}, 0, ['quantity']],
] as const)('findCustomerErrors for %o and the quantity %s reports the fields %o', (typed, quantity, fields) => {
  expect(Object.keys(findCustomerErrors({ ...ben, ...typed }, quantity))).toEqual(fields)
})
