import { expect, test } from 'vitest'
import { calculateOrderTotal, formatDollars } from './money'

test.each([
  [1000, 2, undefined, 2000, '20.00'],
  [30, 1, null, 30, '0.30'],
  [1000, 2, 0.5, 1000, '10.00'],
  [60, 1, 0.5, 50, '0.50'],
  [1999, 1, 0.15, 1699, '16.99'],
  // Half a cent is rounded like the displayed total.
  [1250, 1, 0.15, 1063, '10.63'],
  [110, 1, 0.25, 82, '0.82'],
  [1000, 0, 0.5, 0, '0.00'],
])('%i cents × %i with a discount of %s cost %i cents', (price, quantity, discount, amount, formatted) => {
  expect(calculateOrderTotal(price, quantity, discount)).toBe(amount)
  expect(formatDollars(amount)).toBe(formatted)
})
