// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { type ContextType, use } from 'react'
import { MemoryRouter } from 'react-router'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { OverlayRoots } from '../overlay/OverlayRoots'
import { NewToastProvider, ToastPosition, useNewToastActions } from './NewToastProvider'
import { NewToastRenderer } from './NewToastRenderer'
import { ToastContext, ToastProvider } from './ToastProvider'
import { ToastRenderer } from './ToastRenderer'

let toast: ContextType<typeof ToastContext>
let card: ReturnType<typeof useNewToastActions>

function Screen() {
  toast = use(ToastContext)
  card = useNewToastActions()
  return null
}

beforeEach(() => {
  vi.useFakeTimers()
  render(<OverlayRoots />)
  render(
    <MemoryRouter>
      <ToastProvider>
        <NewToastProvider>
          <Screen />
          <ToastRenderer />
          <NewToastRenderer />
        </NewToastProvider>
      </ToastProvider>
    </MemoryRouter>,
  )
})
afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

const advance = (milliseconds: number) => act(() => vi.advanceTimersByTimeAsync(milliseconds))
const cardClasses = () => document.querySelector('.new-toast')!.className

test('a second toast replaces the first and gets its full time', async () => {
  act(() => toast.showToast('Tasks created', null, 6000))
  expect(screen.queryByText('View')).toBeNull()
  await advance(2000)
  act(() => toast.showToast('Posted successfully.', 'spring', 6000))
  expect(screen.getByText('View').getAttribute('href')).toBe('/c/spring')
  await advance(5999)
  expect(toast.toast.isVisible).toBe(true)
  await advance(1)
  expect(toast.toast).toMatchObject({ isVisible: false, toastText: 'Posted successfully.' })
})

test('clicking "View" in a toast hides the toast', () => {
  act(() => toast.showToast('Posted successfully.', 'spring', 6000))
  fireEvent.click(screen.getByText('View'))
  expect(toast.toast.isVisible).toBe(false)
})

test('a toast that opens while the previous one is closing stays open', async () => {
  act(() => card.newToast('first'))
  await advance(10)
  act(() => card.closeToast())
  await advance(100)
  act(() => card.newToast('second'))
  await advance(1000)
  expect(screen.getByText('second').className).toContain('open')
  act(() => card.closeToast())
  await advance(300)
  expect(screen.queryByText('second')).toBeNull()
})

test("a toast's position depends on its options or the width of the window", async () => {
  window.innerWidth = 500
  fireEvent(window, new Event('resize'))
  expect(cardClasses()).toBe('new-toast closed bottom')
  window.innerWidth = 1200
  fireEvent(window, new Event('resize'))
  expect(cardClasses()).toBe('new-toast closed bottom-right')
  act(() => card.newToast('claim', { className: 'claim-ephemeral-account-toast', position: ToastPosition.TOP_LEFT }))
  await advance(10)
  expect(cardClasses()).toBe('new-toast claim-ephemeral-account-toast open top-left')
})
