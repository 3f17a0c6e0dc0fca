import { expect, test } from 'vitest'
import { formatCardNumber, formatExpiry } from './cardFormats'

test.each([
  ['4242424242424242', '4242 4242 4242 4242'],
  ['4242-42', '4242 42'],
  ['4242 ', '4242'],
])('the typed card number %s is shown as %s', (typed, shown) => expect(formatCardNumber(typed)).toBe(shown))

test.each([
  ['1', '1'],
  ['12', '12'],
  ['123', '12/3'],
  ['3/30', '03/30'],
  ['4', '04'],
  ['03 / 2030', '03/2030'],
])('the typed expiry date %s is shown as %s', (typed, shown) => expect(formatExpiry(typed)).toBe(shown))
