// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { ModalRenderer } from './ModalRenderer'
import { ModalStackProvider, useModalState } from './ModalStackProvider'
import { type ModalEntry, type ModalOptions, ModalType } from './modalTypes'
import { OverlayRoots } from './OverlayRoots'
import { useModal } from './useModal'

let modal: ReturnType<typeof useModal>
let stack: ModalEntry[]

function Screen() {
  modal = useModal()
  stack = useModalState().modals
  return <button type="button">opener</button>
}

beforeEach(() => {
  vi.useFakeTimers()
  window.innerWidth = 1200
  render(
    <ModalStackProvider>
      <OverlayRoots />
      <Screen />
      <ModalRenderer />
    </ModalStackProvider>,
  )
  screen.getByText('opener').focus()
})
afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

const pass = (milliseconds: number) => act(() => vi.advanceTimersByTimeAsync(milliseconds))
const open = async (text: string, options?: ModalOptions) => {
  act(() => modal.newModal(<button type="button">{text}</button>, options))
  await pass(10)
}
const texts = () => stack.map(({ open, options }, index) => [screen.getAllByText(/^modal/)[index].textContent, open, options.hideDimmer])

test('a new modal comes after 10 ms, and only the top one darkens the page', async () => {
  act(() => modal.newModal('first'))
  await pass(9)
  expect(stack).toEqual([])
  await pass(1)
  expect(stack).toMatchObject([{ open: true, type: { desktop: 'center', mobile: 'mobile-menu' }, options: { hideDimmer: false } }])
  await open('second')
  expect(stack.map(({ options }) => options.hideDimmer)).toEqual([true, false])
})

test('opening the next modal and then closing closes the one that was on top', async () => {
  await open('modal 1')
  act(() => {
    modal.newModal(<p>modal 2</p>)
    modal.closeModal()
  })
  await pass(10)
  expect(texts()).toEqual([
    ['modal 1', false, true],
    ['modal 2', true, false],
  ])
  await pass(290)
  expect(texts()).toEqual([['modal 2', true, false]])
})

test('a second close while the top modal leaves closes nothing more, and the next modal stays', async () => {
  await open('modal 1')
  await open('modal 2')
  act(() => modal.closeModal())
  await pass(100)
  act(() => modal.closeModal())
  await pass(200)
  expect(texts()).toEqual([['modal 1', true, false]])
  await open('modal 3')
  await pass(500)
  expect(stack).toHaveLength(2)
})

test('what closes right after an answer is the modal that asked', async () => {
  await open('modal 1')
  await open('modal 2', { isQuestion: true })
  act(() => modal.closeModal())
  await pass(100)
  act(() => modal.closeModal())
  await pass(300)
  expect(stack).toEqual([])
})

test('replacing keeps the modal and changes what it holds; closing all empties the stack', async () => {
  await open('modal 1', { widen: true })
  const [{ id }] = stack
  act(() => modal.replaceModal(<p>modal 1b</p>))
  expect(stack).toMatchObject([{ id, open: true, options: {} }])
  await open('modal 2')
  act(() => modal.closeAllModals())
  expect(stack.every((entry) => !entry.open)).toBe(true)
  await pass(300)
  expect(stack).toEqual([])
})

test('Escape closes one modal after the other and gives the focus back', async () => {
  const onClose = vi.fn()
  await open('modal 1', { onClose })
  screen.getByText('modal 1').focus()
  await open('modal 2')
  expect(document.activeElement?.contains(screen.getByText('modal 2'))).toBe(true)

  fireEvent.keyDown(document.activeElement!, { key: 'Escape' })
  expect(document.activeElement).toBe(screen.getByText('modal 1'))
  expect(onClose).not.toHaveBeenCalled()
  await pass(300)

  fireEvent.keyDown(document.activeElement!, { key: 'Escape' })
  expect(document.activeElement).toBe(screen.getByText('opener'))
  expect(onClose).toHaveBeenCalledOnce()
  await pass(300)
  expect(stack).toEqual([])
})

test('a modal that asks before it closes stays until the answer is "Ok"', async () => {
  const onClose = vi.fn()
  await open('modal 1', { confirmClose: 'Are you sure you want to cancel?', onClose })
  const ask = async (answer: string) => {
    fireEvent.keyDown(document.activeElement!, { key: 'Escape' })
    await pass(10)
    screen.getByText('Are you sure you want to cancel?')
    fireEvent.click(screen.getByText(answer))
    await pass(300)
  }
  await ask('Cancel')
  expect(texts()).toEqual([['modal 1', true, false]])
  await ask('Ok')
  expect(texts()).toEqual([['modal 1', true, false]])
  await pass(350)
  expect(stack).toEqual([])
  expect(onClose).not.toHaveBeenCalled()
})

test.each([
  [990, 'mobile-menu'],
  [991, 'center-modal'],
])('a window of %i pixels shows the kind "%s"', async (width, id) => {
  window.innerWidth = width
  await open('modal 1')
  expect(document.getElementById(id)?.contains(screen.getByText('modal 1'))).toBe(true)
})

test('a kind of "none" is not drawn', async () => {
  act(() => modal.newModal(<p>modal 1</p>, {}, { desktop: ModalType.None, mobile: ModalType.Center }))
  await pass(10)
  expect(stack).toHaveLength(1)
  expect(screen.queryByText('modal 1')).toBeNull()
})

test('a form asks once something else stands in it than before, a search and an untouched form do not', async () => {
  const ask = async (field: string, typed: string) => {
    const form =
      field === 'Search' ? (
        <form role="search">
          <input aria-label={field} />
        </form>
      ) : (
        <form>
          <input aria-label={field} defaultValue="Old" />
        </form>
      )
    act(() => modal.newModal(form))
    await pass(10)
    const input = screen.getByLabelText(field)
    fireEvent.focus(input)
    fireEvent.input(input, { target: { value: typed } })
    fireEvent.keyDown(document, { key: 'Escape' })
    await pass(400)
    const isAsked = screen.queryByText(/cancel without saving/) !== null
    act(() => modal.closeAllModals())
    await pass(400)
    return isAsked
  }
  expect([await ask('Name', 'New'), await ask('Name', 'Old'), await ask('Search', 'New')]).toEqual([true, false, false])
})
