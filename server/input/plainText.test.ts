import { expect, test } from 'vitest'
import { escapeMarkdown, plainText, previewOf } from './plainText'

test.each([
  ['Hello **you** and ~~them~~', 'Hello you and them'],
  ['# Title\n\nFirst line\nsecond line\\\nthird', 'Title First line second line third'],
  ['[@Ben](qv:userMention:1234) look ![a tree](/files/1)', '@Ben look a tree'],
  ['- one\n- [x] two\n\n> three `code`', 'one two three code'],
  ['12. May: set up\n13. May: party', '12. May: set up 13. May: party'],
  [':::info\nMind the ==gap==\n:::', 'Mind the gap'],
  ['a < b & c > d', 'a < b & c > d'],
  ['one \\n two\n\n\\\n\nthree', 'one two three'],
  ['**bold**<!---->**er**', 'bolder'],
  ['| Where | When |\n| --- | --- |\n| Library | Harbour |', 'Where When Library Harbour'],
  ['<b>Old</b> words<br>here', 'Old words here'],
  ['x==1 && y==2, C:\\new', 'x==1 && y==2, C:\\new'],
  ['Come to [qv:RIVER:River Commons:h4nd1e] or [qv:OAK]', 'Come to Join Group River Commons or Join Group OAK'],
  [null, ''],
])('the plain text of %j is %j', (text, expected) => expect(plainText(text)).toBe(expected))

test('a preview is shortened and ends in dots', () => {
  expect(previewOf('short')).toBe('short')
  expect(previewOf('word '.repeat(100))).toMatch(/^(word )+word\.\.\.$/)
})

test('escaped text contains no markdown', () => {
  const text = '[click](javascript:alert) <b> *x* #1'
  expect(plainText(escapeMarkdown(text))).toBe(text)
})
