import { expect, test, vi } from 'vitest'
import { timestamp } from './timestamp'

test('timestamps never repeat, and follow the clock again after it was corrected', () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  const at = (time: string) => {
    vi.setSystemTime(time)
    return timestamp()
  }
  expect(
    ['2030-01-01T12:00:00Z', '2030-01-01T12:00:00Z', '2030-01-01T11:59:30Z', '2030-01-03T12:00:00Z', '2030-01-01T12:01:00Z'].map(at),
  ).toEqual([
    '2030-01-01T12:00:00.000Z',
    '2030-01-01T12:00:00.001Z',
    '2030-01-01T12:00:00.002Z',
    '2030-01-03T12:00:00.000Z',
    '2030-01-01T12:01:00.000Z',
  ])
  vi.useRealTimers()
})
