// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { waitBeforeRetry } from './waitBeforeRetry'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

it.each([
  ['the delay is over', () => vi.advanceTimersByTime(30_000)],
  ['the device is online again', () => window.dispatchEvent(new Event('online'))],
  ['the page becomes visible', () => document.dispatchEvent(new Event('visibilitychange'))],
])('the wait before a retry ends when %s', async (_title, trigger) => {
  const next = vi.fn()
  const waiting = waitBeforeRetry(30_000).then(next)
  await vi.advanceTimersByTimeAsync(29_000)
  expect(next).not.toHaveBeenCalled()
  trigger()
  await waiting
  expect(next).toHaveBeenCalled()
})
