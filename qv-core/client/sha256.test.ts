import { createHash } from 'node:crypto'
import { expect, it, vi } from 'vitest'
import { sha256 } from './sha256'

it.each(['', 'abc', 'é'.repeat(27), 'x'.repeat(55), 'x'.repeat(56), 'query '.repeat(5000)])(
  'gives the same hash with and without crypto.subtle: %.9s',
  async (text) => {
    const expected = createHash('sha256').update(text).digest('hex')
    expect(await sha256(text)).toBe(expected)
    vi.stubGlobal('crypto', {})
    expect(await sha256(text)).toBe(expected)
    vi.unstubAllGlobals()
  },
)
