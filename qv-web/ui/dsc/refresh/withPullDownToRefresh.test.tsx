// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { type PullDownToRefreshProps, withPullDownToRefresh } from './withPullDownToRefresh'

const List = withPullDownToRefresh(({ onTouchStart, onTouchMove, onTouchEnd }: PullDownToRefreshProps) => (
  <ul onTouchStart={onTouchStart} onTouchMove={onTouchMove} onTouchEnd={onTouchEnd}>
    <li>row</li>
  </ul>
))

beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

const strip = () => document.querySelector<HTMLElement>('.pull-down-to-refresh-refresher')!

function pull(distance: number) {
  const row = screen.getByText('row')
  fireEvent.touchStart(row, { touches: [{ clientY: 100 }] })
  fireEvent.touchMove(row, { touches: [{ clientY: 100 + distance }] })
  const { height } = strip().style
  fireEvent.touchEnd(row, { changedTouches: [{ clientY: 100 + distance }] })
  return height
}

test('pulling a list down far enough refetches it after half a second, but not while a refetch is running', async () => {
  let finish = () => {}
  const refetch = vi.fn(() => new Promise<void>((resolve) => (finish = resolve)))
  render(<List refetch={refetch} />)
  expect(pull(60)).toBe('60px')
  await vi.advanceTimersByTimeAsync(1000)
  expect(refetch).not.toHaveBeenCalled()

  expect(pull(200)).toBe('75px')
  await vi.advanceTimersByTimeAsync(499)
  expect(refetch).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(1)
  pull(200)
  await vi.advanceTimersByTimeAsync(1000)
  expect(refetch).toHaveBeenCalledOnce()
  expect(strip().className).toContain('pulled-down')
  finish()
  await vi.advanceTimersByTimeAsync(0)
  expect(strip().className).not.toContain('pulled-down')
})

test('pulling a list down refetches it again after a failure, but not while the list is scrolled down', async () => {
  const refetch = vi.fn().mockRejectedValue(new Error('offline'))
  render(<List refetch={refetch} />)
  pull(200)
  await vi.advanceTimersByTimeAsync(500)
  pull(200)
  await vi.advanceTimersByTimeAsync(500)
  expect(refetch).toHaveBeenCalledTimes(2)
  vi.spyOn(strip(), 'getBoundingClientRect').mockReturnValue(new DOMRect(0, -10))
  pull(200)
  await vi.advanceTimersByTimeAsync(500)
  expect(refetch).toHaveBeenCalledTimes(2)
})
