// @vitest-environment happy-dom
import { CombinedGraphQLErrors } from '@apollo/client'
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import i18next from 'i18next'
import { afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { ModalRenderer } from '../../dsc/overlay/ModalRenderer'
import { ModalStackProvider } from '../../dsc/overlay/ModalStackProvider'
import { OverlayRoots } from '../../dsc/overlay/OverlayRoots'
import { ToastProvider } from '../../dsc/toast/ToastProvider'
import { ToastRenderer } from '../../dsc/toast/ToastRenderer'
import { useAction } from './useAction'

beforeAll(() => i18next.init())

const server = vi.fn<(name: string) => Promise<void>>()

function Screen(options: Parameters<typeof useAction<[string]>>[1]) {
  const [remove, { isRunning, isDone, error }] = useAction((name: string) => server(name), options)
  return (
    <>
      <button type="button" onClick={() => remove('Ada')}>
        Remove
      </button>
      <button type="button" onClick={() => remove('Ben')}>
        Remove Ben
      </button>
      <output>{isRunning ? 'running' : isDone ? 'done' : (error ?? 'idle')}</output>
    </>
  )
}

function open(options?: Parameters<typeof Screen>[0]) {
  render(<OverlayRoots />)
  render(
    <ModalStackProvider>
      <ToastProvider>
        <Screen {...options} />
        <ModalRenderer />
        <ToastRenderer />
      </ToastProvider>
    </ModalStackProvider>,
  )
}
beforeEach(() => {
  vi.useFakeTimers()
  server.mockReset().mockImplementation(() => new Promise((resolve) => setTimeout(resolve, 100)))
})
afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

const press = (name: string) => fireEvent.click(screen.getByText(name))
const advance = (milliseconds: number) => act(() => vi.advanceTimersByTimeAsync(milliseconds))
const state = () => document.querySelector('output')!.textContent
const toast = () => document.querySelector('.new-post-submission-confirmation span')?.textContent

it('a second click is ignored while the same action is running', async () => {
  open()
  press('Remove')
  press('Remove')
  expect(state()).toBe('running')
  await advance(100)
  expect(state()).toBe('done')
  press('Remove')
  press('Remove Ben')
  expect(server.mock.calls).toEqual([['Ada'], ['Ada'], ['Ben']])
})

it.each([
  [new CombinedGraphQLErrors({ errors: [{ message: 'Ada is the last admin.' }] }), 'Ada is the last admin.'],
  [new TypeError('Failed to fetch'), "That didn't work. Please try again."],
])('the user sees why an action failed, or a general message: %s', async (error, sentence) => {
  server.mockRejectedValue(error)
  open()
  press('Remove')
  await advance(0)
  expect(state()).toBe(sentence)
  expect(toast()).toBe(sentence)
})

it('a failed action with showsError opens no toast, because the screen shows the error', async () => {
  server.mockRejectedValue(new Error())
  open({ showsError: true })
  press('Remove')
  await advance(0)
  expect(state()).toBe("That didn't work. Please try again.")
  expect(toast()).toBe('')
})

it('an action that needs confirmation runs only after the user has confirmed it, and only once if "Ok" is clicked twice', async () => {
  open({ confirm: (name) => `Remove ${name}?` })
  press('Remove')
  await advance(10)
  press('Cancel')
  await advance(300)
  expect(server).not.toHaveBeenCalled()

  press('Remove')
  await advance(10)
  expect(screen.getByText('Remove Ada?')).toBeTruthy()
  press('Ok')
  await advance(150)
  expect(state()).toBe('done')
  press('Ok')
  expect(server).toHaveBeenCalledOnce()
})
