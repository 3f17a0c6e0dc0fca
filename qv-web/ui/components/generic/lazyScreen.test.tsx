// @vitest-environment happy-dom
import { useLayoutEffect } from 'react'
import { createRoot } from 'react-dom/client'
import { expect, test, vi } from 'vitest'
import { lazyScreen } from './lazyScreen'

test('a screen is shown if its code has loaded between render and effect', async () => {
  let finishLoading = () => {}
  const code = new Promise<{ default: () => string }>((resolve) => {
    finishLoading = () => resolve({ default: () => 'here' })
  })
  const Screen = lazyScreen(() => code)
  // biome-ignore lint/correctness/noComponentHookFactories: only used in this test.
  function FinishLoading() {
    useLayoutEffect(finishLoading, [])
    return null
  }
  const root = createRoot(document.body.appendChild(document.createElement('div')))
  root.render(<Screen key="first" />)
  await new Promise((resolve) => setTimeout(resolve, 50))

  root.render([<Screen key="first" />, <Screen key="second" />, <FinishLoading key="arrival" />])
  await vi.waitFor(() => expect(document.body.textContent).toBe('herehere'))
})

test("no error is reported if the code of a screen isn't loaded because the user leaves the page", async () => {
  let abortLoading = () => {}
  const Screen = lazyScreen(() => new Promise<never>((_, reject) => (abortLoading = () => reject(new Error('aborted')))))
  const failed = vi.fn()
  const root = createRoot(document.body.appendChild(document.createElement('div')), { onUncaughtError: failed })
  root.render(<Screen />)
  await vi.waitFor(() => expect(document.querySelector('[data-pending-screen]')).not.toBeNull())
  await new Promise((resolve) => setTimeout(resolve, 50))

  vi.useFakeTimers({ toFake: ['setTimeout'] })
  window.dispatchEvent(new Event('beforeunload'))
  abortLoading()
  await vi.advanceTimersByTimeAsync(4000)
  expect(failed).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(2000)
  vi.useRealTimers()
  await vi.waitFor(() => expect(failed).toHaveBeenCalled())
})
