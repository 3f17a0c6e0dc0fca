// @vitest-environment happy-dom
import { act, renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { useAvailabilityCheck } from './useAvailabilityCheck'

beforeEach(() => vi.useFakeTimers())
afterEach(() => vi.useRealTimers())

it('only the name that was typed last is reported as available or taken', async () => {
  const responses: Record<string, (isFree: boolean) => void> = {}
  const messages: (string | undefined)[] = []
  const { result, unmount } = renderHook(() =>
    useAvailabilityCheck({
      isAvailable: (name) => new Promise((resolve) => Object.assign(responses, { [name]: resolve })),
      findError: (name) => (name.length < 3 ? 'short' : undefined),
      report: (message) => messages.push(message),
      texts: { checking: 'checking', taken: 'taken' },
    }),
  )
  const type = (name: string) =>
    act(() => {
      result.current.check(name)
      vi.advanceTimersByTime(300)
    })
  const respond = (name: string, isFree: boolean) => act(async () => responses[name](isFree))

  type('an')
  type('ana')
  type('anna')
  await respond('ana', false)
  expect(messages).toEqual(['short', 'checking', 'checking'])
  await respond('anna', false)
  expect([messages.at(-1), result.current.isChecking]).toEqual(['taken', false])
  expect([result.current.takenName, await result.current.settle()]).toEqual(['anna', false])
  type('')
  expect(messages.at(-1)).toBeUndefined()
  act(() => result.current.check('cleo'))
  let settled: Promise<boolean> | undefined
  act(() => {
    settled = result.current.settle()
  })
  await respond('cleo', true)
  expect(await settled).toBe(true)
  type('bert')
  unmount()
  await respond('bert', false)
  expect(messages.at(-1)).toBe('checking')
})
