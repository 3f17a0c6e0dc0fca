import { describe, expect, it, vi } from 'vitest'
import { abbreviateNumber, formatCount, formatPercentChange, percentChange, roundToMultiple } from './numbers'
import { compact, isEmptyCard, shallowEqual } from './objects'
import { formatTimeAgo } from './timeAgo'

it.each([
  [
    'abbreviateNumber',
    abbreviateNumber,
    [999, 1499, 1500, 999_999, 2_000_000, 3e9, 1e12],
    ['999', '1K', '2K', '1000K', '2M', '3B', 'A lot'],
  ],
  [
    'formatCount',
    formatCount,
    [0, 12_345, -1234, 99_999, 150_000, 123_456, 1_500_000],
    ['0', '12,345', '-1,234', '99,999', '150k', '123.456k', '1.5m'],
  ],
  ['formatPercentChange', formatPercentChange, [0, 0.123, -0.5, 0.004], ['No change', '+12%', '-50%', '0%']],
] as Array<[string, (value: number) => string, number[], string[]]>)('%s formats numbers', (_name, format, numbers, texts) => {
  expect(numbers.map((number) => format(number))).toEqual(texts)
})

it('roundToMultiple rounds towards zero or away from it, and percentChange is relative to the first number', () => {
  expect([7, -7, 10].map((number) => roundToMultiple(number, 5))).toEqual([5, -5, 10])
  expect([7, -7, 10].map((number) => roundToMultiple(number, 5, true))).toEqual([10, -10, 10])
  expect(roundToMultiple(7, 0)).toBe(0)
  expect([percentChange(0, 5), percentChange(4, 5), percentChange(4, 0)]).toEqual([5, 0.25, null])
})

describe('formatTimeAgo', () => {
  const MINUTE = 60_000
  const HOUR = 60 * MINUTE
  const DAY = 24 * HOUR
  it.each([
    [29_000, 'Just now', 'Just now'],
    [30_000, '1m', '1m'],
    [90 * MINUTE, '1h', '1h'],
    [26 * HOUR, '1d', 'yesterday'],
    [9 * DAY, '1w', '3:05PM • Mar 22, 2024'],
    [45 * DAY, '1mo', '3:05PM • Feb 15, 2024'],
    [800 * DAY, '2y', '3:05PM • Jan 21, 2022'],
    [-HOUR, 'Just now', 'Just now'],
  ])('formats a time %d ms ago as "%s" or, in the long form, "%s"', (elapsed, short, long) => {
    const now = new Date(2024, 2, 31, 15, 5)
    vi.useFakeTimers({ now })
    // Subtract calendar days, which may be longer or shorter than 24 hours.
    const date = elapsed > 2 * DAY ? new Date(2024, 2, 31 - elapsed / DAY, 15, 5) : new Date(now.getTime() - elapsed)
    expect([formatTimeAgo(date), formatTimeAgo(date, undefined, true)]).toEqual([short, long])
    vi.useRealTimers()
  })
})

it('shallowEqual compares one level, compact removes empty elements, and isEmptyCard recognizes cards without content', () => {
  const same = {}
  expect([
    shallowEqual({ a: same }, { a: same }),
    shallowEqual({ a: {} }, { a: {} }),
    shallowEqual({ a: undefined }, { b: undefined }),
  ]).toEqual([true, false, false])
  expect(compact([0, 1, '', 'a', null, undefined, Number.NaN, false])).toEqual([1, 'a'])
  const nothing = { title: null, body: null, media: null, aliases: null, links: null }
  expect([isEmptyCard(nothing), isEmptyCard({ ...nothing, links: undefined }), isEmptyCard(undefined)]).toEqual([true, false, false])
})
