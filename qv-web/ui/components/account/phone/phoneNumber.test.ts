import { expect, it } from 'vitest'
import { countryOf, toInternational } from './phoneNumber'

it.each([
  ['(555) 010-7788', 'US', '+15550107788'],
  ['1 555 010 7788', 'US', '+15550107788'],
  ['0171 5550123', 'DE', '+491715550123'],
  ['8 912 555-01-23', 'RU', '+79125550123'],
  ['06 5555 0123', 'IT', '+390655550123'],
  ['+44 20 7946 0018', 'US', '+442079460018'],
  ['0044 20 7946 0018', 'US', '+442079460018'],
  ['+', 'US', ''],
])('%s in %s is %s', (typed, country, number) => expect(toInternational(typed, country)).toBe(number))

it.each([
  ['+1 555 010 7788', 'US'],
  ['+1 242 555 0123', 'BS'],
  ['0041 44 555 01 23', 'CH'],
  ['555 0123', undefined],
  ['+', undefined],
])('%s is a number of %s', (typed, country) => expect(countryOf(typed)).toBe(country))
