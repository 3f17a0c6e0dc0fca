import { expect, test } from 'vitest'
import { findCouponErrors, findProductErrors, toProductInput } from './productEntry'

test.each([
  [{ name: 'Entry', price: 50 }, []],
  [{ name: 'Entry', price: 49 }, ['price']],
  [{ name: '' }, ['name', 'price']],
  [{ name: 'e'.repeat(51), price: 99_999_901 }, ['name', 'price']],
  [{ name: 'Entry', price: Number.NaN }, ['price']],
])('findProductErrors for %o reports the fields %o', (product, fields) => expect(Object.keys(findProductErrors(product))).toEqual(fields))

test.each([
  [{ name: 'Friends', code: 'ABC', percentage: 0.125 }, []],
  [{ name: 'Friends', code: 'AB', percentage: 1 }, ['code', 'percentage']],
  [{}, ['name', 'code', 'percentage']],
])('findCouponErrors for %o reports the fields %o', (coupon, fields) => expect(Object.keys(findCouponErrors(coupon))).toEqual(fields))

test('all errors of a field are reported together', () => {
  expect(findProductErrors({ name: 'Entry', price: -100 })).toEqual({ price: 'Please enter a valid price! Price must be atleast $0.50' })
  expect(findCouponErrors({ name: 'Friends', percentage: 0.1 })).toEqual({
    code: 'Code is required! Code must be atleast 3 characters long.',
  })
})

test('an existing product keeps its type, and a new one gets the type that its group sells', () => {
  expect(toProductInput({ _id: 'day', name: 'A day', price: 1800, type: 'GROUP_MEMBERSHIP' }, false)).toMatchObject({
    productId: 'day',
    type: 'GROUP_MEMBERSHIP',
  })
  const added = toProductInput({ name: 'A key', price: 2400 }, false)
  expect(added).toMatchObject({ type: 'GROUP_SUBSCRIPTION', price: 2400 })
  expect(added).not.toHaveProperty('productId')
})
