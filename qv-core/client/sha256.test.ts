import { createHash } from 'node:crypto'
import { expect, it, vi } from 'vitest'
import { sha256 } from './sha256'

it.each([
  ['an empty text', ''],
  ['a short text', 'abc'],
  ['characters of two bytes', 'é'.repeat(27)],
  ['the longest text that fits into one block', 'x'.repeat(55)],
  ['the shortest text that needs two blocks', 'x'.repeat(56)],
  ['a long text', 'query '.repeat(5000)],
])('sha256 calculates the right hash of %s, with and without crypto.subtle', async (_title, text) => {
  const expected = createHash('sha256').update(text).digest('hex')
  expect(await sha256(text)).toBe(expected)
  vi.stubGlobal('crypto', {})
  expect(await sha256(text)).toBe(expected)
  vi.unstubAllGlobals()
})
