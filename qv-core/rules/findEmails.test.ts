import { expect, test } from 'vitest'
import { findEmails } from './findEmails'

test.each([
  ['a table', 'Name;Email\nBerg, Anna;Anna@X.org\n"Ben";"ben@x.org"', ['anna@x.org', 'ben@x.org'], []],
  ['a table with a line break in a cell', 'Name,Address,Email\r\nAnna,"1 Mill Lane\nYork",anna@x.org\r\n', ['anna@x.org'], []],
  [
    'the recipients of an email',
    `Anna Berg <anna@x.org>, "O'Brien" <o'brien@x.org>; mailto:cleo@x.org.`,
    ['anna@x.org', "o'brien@x.org", 'cleo@x.org'],
    [],
  ],
  [
    'a list with invalid lines',
    'anna@x.org\n\nBen Carter\ncleo(at)x.org\ndora@x',
    ['anna@x.org'],
    ['Ben Carter', 'cleo(at)x.org', 'dora@x'],
  ],
  ['a line with a valid and an invalid address', 'anna@x.org ben@x', ['anna@x.org'], ['anna@x.org ben@x']],
  ['a list with a duplicate', 'anna@x.org\nANNA@x.org', ['anna@x.org'], []],
])('findEmails finds the email addresses in %s', (_, text, addresses, notUnderstood) => {
  expect(findEmails(text)).toEqual({ addresses, notUnderstood })
})
