import { expect, test } from 'vitest'
import { spaceCardNumber, writeExpiry } from './typedDigits'

test.each([
  ['4242424242424242', '4242 4242 4242 4242'],
  ['4242-42', '4242 42'],
  ['4242 ', '4242'],
])('formats the card number %s as %s', (typed, shown) => expect(spaceCardNumber(typed)).toBe(shown))

test.each([
  ['1', '1'],
  ['12', '12'],
  ['123', '12/3'],
  ['3/30', '03/30'],
  ['4', '04'],
  ['03 / 2030', '03/2030'],
])('formats the expiry date %s as %s', (typed, shown) => expect(writeExpiry(typed)).toBe(shown))
