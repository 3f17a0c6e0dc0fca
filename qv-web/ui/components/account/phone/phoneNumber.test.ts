import { expect, it } from 'vitest'
import { parsePhone } from './phoneNumber'

it.each([
  ['(555) 010-7788', 'US', '+15550107788', 'US'],
  ['0171 5550123', 'DE', '+491715550123', 'DE'],
  ['8 912 555-01-23', 'RU', '+79125550123', 'RU'],
  ['06 5555 0123', 'IT', '+390655550123', 'IT'],
  ['06 30 123 4567', 'HU', '+36301234567', 'HU'],
  ['0044 20 7946 0018', 'US', '+442079460018', 'GB'],
  ['011 44 20 7946 0018', 'US', '+442079460018', 'GB'],
  ['(+44) 20 7946 0018', 'US', '+442079460018', 'GB'],
  ['+44 (0)20 7946 0018', 'US', '+442079460018', 'GB'],
  ['+1 242 555 0123', 'US', '+12425550123', 'BS'],
  ['+', 'US', '', 'US'],
] as const)('parsePhone: "%s" typed with the country %s is "%s" in %s', (typed, chosen, phone, country) => {
  expect(parsePhone(typed, chosen)).toMatchObject({ phone, country })
})

it.each([
  ['+44 20 7946 0018', '2079460018'],
  ['020 7946', '020 7946'],
])('the national part of %s is %s', (typed, national) => expect(parsePhone(typed, 'US').national).toBe(national))
