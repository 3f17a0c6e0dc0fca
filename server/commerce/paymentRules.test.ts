import { expect, test } from 'vitest'
import { readableBrand } from './hostedRecords'
import { monthAfter } from './simulatedBilling'
import { readTypedCard } from './typedCard'

test.each([
  ['2024-01-31', '2024-02-29'],
  ['2023-12-15', '2024-01-15'],
  ['2024-03-31', '2024-04-30'],
])('a month after %s is %s', (from, to) => {
  expect(monthAfter(Date.parse(from) / 1000)).toBe(Date.parse(to) / 1000)
})

const good = { number: '4242 4242 4242 4242', exp_month: '3', exp_year: '30', cvc: '123' }

test.each([
  [{}, { brand: 'Visa', last4: '4242', exp_month: 3, exp_year: 2030, isDeclined: false }],
  [{ number: '378282246310005', cvc: '1234' }, { brand: 'American Express' }],
  [{ number: '5555555555554444' }, { brand: 'MasterCard' }],
  [{ number: '4000000000000002' }, { brand: 'Visa', isDeclined: true }],
  [{ number: '4242424242424241' }, 'Your card number is invalid.'],
  [{ exp_month: '13' }, "Your card's expiration date is invalid."],
  [{ exp_month: '2', exp_year: '24' }, 'Your card has expired.'],
  [{ exp_month: '3', exp_year: '24' }, { exp_year: 2024 }],
  [{ cvc: '' }, "Your card's security code is invalid."],
])('a valid payment card, typed with the changes %j, is read as %j', (typed, expected) => {
  const read = () => readTypedCard({ ...good, ...typed }, new Date('2024-03-20'))
  if (typeof expected === 'string') expect(read).toThrow(expected)
  else expect(read()).toMatchObject(expected)
})

test.each([
  ['mastercard', 'MasterCard'],
  ['union_pay', 'UnionPay'],
  ['cartes_bancaires', 'Cartes Bancaires'],
])('the card brand "%s" is shown as "%s"', (sent, brand) => expect(readableBrand(sent)).toBe(brand))
