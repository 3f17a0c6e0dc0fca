// @vitest-environment happy-dom
import { useLayoutEffect } from 'react'
import { createRoot } from 'react-dom/client'
import { expect, test, vi } from 'vitest'
import { lazyScreen } from './lazyScreen'

test('a screen is shown when its code comes between the drawing and the effect', async () => {
  let arrive = () => {}
  const code = new Promise<{ default: () => string }>((resolve) => {
    arrive = () => resolve({ default: () => 'here' })
  })
  const Screen = lazyScreen(() => code)
  // biome-ignore lint/correctness/noComponentHookFactories: it belongs to this one test.
  function Arrival() {
    useLayoutEffect(arrive, [])
    return null
  }
  const root = createRoot(document.body.appendChild(document.createElement('div')))
  root.render(<Screen key="first" />)
  await new Promise((resolve) => setTimeout(resolve, 50))

  root.render([<Screen key="first" />, <Screen key="second" />, <Arrival key="arrival" />])
  await vi.waitFor(() => expect(document.body.textContent).toBe('herehere'))
})
