import { expect, test } from 'vitest'
import { parseCsv, writeCsv } from './csv'

test.each([
  [
    'a,b\r\nc,d\r\n',
    [
      ['a', 'b'],
      ['c', 'd'],
    ],
  ],
  [
    '\uFEFFname;email\n"Berg; Anna";anna@x.org',
    [
      ['name', 'email'],
      ['Berg; Anna', 'anna@x.org'],
    ],
  ],
  ['"say ""hi""","two\nlines",', [['say "hi"', 'two\nlines', '']]],
  [
    '"Name; Vorname",email\n"Berg; Anna",anna@x.org',
    [
      ['Name; Vorname', 'email'],
      ['Berg; Anna', 'anna@x.org'],
    ],
  ],
  ['a\tb', [['a', 'b']]],
  [
    '5" pipe,a\nlonger,b,c',
    [
      ['5" pipe', 'a'],
      ['longer', 'b', 'c'],
    ],
  ],
  ['one\n\ntwo\n', [['one'], [''], ['two']]],
  ['', []],
])('the CSV text %j is parsed as %j', (text, rows) => {
  expect(parseCsv(text)).toEqual(rows)
})

test('written CSV is read back unchanged, and formulas are escaped', () => {
  const rows = [
    ['Anna "A." Berg', 'a,b', '+49 30 1234'],
    ['', 'two\nlines', '-5'],
  ]
  expect(parseCsv(writeCsv(rows))).toEqual(rows)
  expect(writeCsv([['=1+1', '@x', '+cmd|x']])).toBe(`"'=1+1","'@x","'+cmd|x"`)
})
