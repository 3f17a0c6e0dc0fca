import { expect, it } from 'vitest'
import { type CodeCells, deleteDigit, isEnabledCell, NO_CODE, pasteCode, typeDigit } from './smsCode'

const cells = (text: string, focus = 0): CodeCells => ({ digits: Array.from(text.padEnd(4), (digit) => digit.trim()), focus })
const shown = ({ digits, focus }: CodeCells) => `${digits.map((digit) => digit || '_').join('')} ${focus}`

it.each([
  ['a typed digit moves the focus to the next cell', typeDigit(cells('12'), 2, '3'), '123_ 3'],
  ['the last digit leaves the focus in its cell', typeDigit(cells('123'), 3, '4'), '1234 3'],
  ['an Arabic digit counts too', typeDigit(cells('12'), 2, '٣'), '123_ 3'],
  ['a letter changes nothing', typeDigit(cells('12', 2), 2, 'x'), '12__ 2'],
  ['the first deletion empties the cell', deleteDigit(cells('1234'), 3), '123_ 3'],
  ['the second deletion empties the previous cell', deleteDigit(cells('123'), 3), '12__ 2'],
  ['deleting in the empty first cell changes nothing', deleteDigit(NO_CODE, 0), '____ 0'],
  ['a pasted code fills all cells', pasteCode(NO_CODE, 0, ' 4821 '), '4821 3'],
  ['a code in Persian digits can be pasted', pasteCode(NO_CODE, 0, '۴۸۲۱'), '4821 3'],
  ['a code pasted into a later cell is ignored', pasteCode(cells('1', 1), 1, '4821'), '1___ 1'],
  ['a longer pasted text is ignored', pasteCode(NO_CODE, 0, '48213'), '____ 0'],
  ['a pasted text with other characters is ignored', pasteCode(NO_CODE, 0, 'is 4821'), '____ 0'],
  ['a single pasted digit is entered like a typed one', pasteCode(cells('1', 1), 1, '7'), '17__ 2'],
])('typing, deleting and pasting an SMS code: %s', (_, after, expected) => expect(shown(after)).toBe(expected))

it('in the field for an SMS code, only the filled cells and the first empty one are enabled', () => {
  expect([0, 1, 2, 3].map((index) => isEnabledCell(cells('1'), index))).toEqual([true, true, false, false])
  expect([0, 1, 2, 3].map((index) => isEnabledCell(cells('1 3'), index))).toEqual([true, true, true, false])
})
