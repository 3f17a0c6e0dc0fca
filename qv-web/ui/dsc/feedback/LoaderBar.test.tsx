// @vitest-environment happy-dom
import { act, cleanup, render } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { OverlayRoots } from '../overlay/OverlayRoots'
import { LoaderBar } from './LoaderBar'

beforeEach(() => {
  vi.useFakeTimers()
  render(<OverlayRoots />)
})
afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

const bar = () => document.querySelector('.loader-bar')!
const failure = new Error('GraphQL error: no such group')

test.each([
  [
    'a long load',
    3000,
    undefined,
    { 0: 'initiate', 800: 'initiate interim', 3000: 'initiate interim end', 4000: 'initiate interim end finished', 4100: '' },
  ],
  [
    'a short load',
    300,
    undefined,
    { 300: 'initiate interim end', 800: 'initiate interim', 1300: 'initiate interim end finished', 1400: '' },
  ],
  ['a load that fails immediately', 100, failure, { 100: 'initiate interim end error', 900: 'initiate interim end error', 3400: '' }],
  ['a load that fails later', 2000, failure, { 2000: 'initiate interim end error', 5000: 'initiate interim end error finished', 5300: '' }],
])('the CSS classes of the loading bar during %s', async (_, end, error, looks) => {
  const { rerender } = render(<LoaderBar isLoading />)
  const times = new Set([end, ...Object.keys(looks).map(Number)])
  let now = 0
  for (const time of [...times].sort((a, b) => a - b)) {
    await act(() => vi.advanceTimersByTimeAsync(time - now))
    now = time
    if (time === end) rerender(<LoaderBar isLoading={false} error={error} />)
    if (time in looks) expect([time, bar().className]).toEqual([time, `loader-bar ${looks[time as keyof typeof looks]}`.trimEnd()])
  }
  expect(bar().textContent).toBe(error ? ' no such group' : '')
})
