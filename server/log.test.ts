import { expect, test, vi } from 'vitest'
import { logError } from './log'

test('a full disk is logged at most every ten minutes, and other errors every time', () => {
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() })
  const lines = vi.spyOn(console, 'error').mockReturnValue()
  const fail = () => {
    logError('Saving', Object.assign(new Error('database or disk is full'), { code: 'SQLITE_FULL' }))
    logError('Uploading', Object.assign(new Error('write'), { code: 'ENOSPC' }))
    logError('Sending', new Error('broken'))
  }
  fail()
  fail()
  vi.advanceTimersByTime(60 * 60_000)
  fail()
  const texts = lines.mock.calls.map(([, text]) => text.split(/[ .]/, 4).join(' '))
  expect(texts).toEqual(['The disk is full', 'Sending', 'Sending', 'The disk is full', 'Sending'])
  vi.useRealTimers()
})

test('the server keeps running when the process that reads its log output has ended', () => {
  const brokenPipe = Object.assign(new Error('write EPIPE'), { code: 'EPIPE' })
  for (const stream of [process.stdout, process.stderr]) expect(() => stream.emit('error', brokenPipe)).not.toThrow()
})
