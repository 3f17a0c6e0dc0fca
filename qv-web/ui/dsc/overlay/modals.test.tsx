// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { useState } from 'react'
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

const advance = (milliseconds: number) => act(() => vi.advanceTimersByTimeAsync(milliseconds))
/** The modal actions of each modal's content, by its text. */
const within: Record<string, ReturnType<typeof useModal>> = {}
function Content({ text }: { text: string }) {
  within[text] = useModal()
  return <button type="button">{text}</button>
}
const open = async (text: string, options?: ModalOptions) => {
  act(() => void modal.newModal(<Content text={text} />, options))
  await advance(10)
}
const texts = () => stack.map(({ open, options }, index) => [screen.getAllByText(/^modal/)[index].textContent, open, options.hideDimmer])

test('a new modal opens after 10 ms, and only the top one dims the page', async () => {
  act(() => void modal.newModal('first'))
  await advance(9)
  expect(stack).toEqual([])
  await advance(1)
  expect(stack).toMatchObject([{ open: true, type: { desktop: 'center', mobile: 'mobile-menu' }, options: { hideDimmer: false } }])
  await open('second')
  expect(stack.map(({ options }) => options.hideDimmer)).toEqual([true, false])
})

test('closeModal closes the modal it was called from, even below others, and a second call does nothing', async () => {
  await open('modal 1')
  await open('modal 2')
  const { closeModal } = within['modal 2']
  await open('modal 3')
  act(() => expect(closeModal()).toBe(true))
  await advance(300)
  expect(texts()).toEqual([
    ['modal 1', true, true],
    ['modal 3', true, false],
  ])
  act(() => {
    expect(closeModal()).toBe(false)
    within['modal 2'].closeAllModals()
    modal.closeModal()
  })
  await advance(300)
  expect(stack).toHaveLength(2)
})

test('closeAllModals closes the calling modal and those below it; called from a page, it spares a modal that is about to open', async () => {
  for (const text of ['modal 1', 'modal 2', 'modal 3']) await open(text)
  act(() => within['modal 2'].closeAllModals())
  await advance(300)
  expect(texts()).toEqual([['modal 3', true, false]])
  act(() => {
    modal.newModal(<p>modal 4</p>)
    modal.closeAllModals()
  })
  await advance(310)
  expect(texts()).toEqual([['modal 4', true, false]])
})

test('the code that opened a modal can close it, even before it appears', async () => {
  await open('modal 1')
  act(
    () =>
      void modal.newModal(({ close }) => (
        <button type="button" onClick={close}>
          modal 2
        </button>
      )),
  )
  await advance(10)
  await open('modal 3')
  fireEvent.click(screen.getByText('modal 2'))
  act(() => modal.newModal(<p>modal 4</p>).close())
  await advance(310)
  expect(texts()).toEqual([
    ['modal 1', true, true],
    ['modal 3', true, false],
  ])
})

test('replaceModal changes the content of a modal without closing it', async () => {
  await open('modal 1', { widen: true })
  const [{ id }] = stack
  act(() => within['modal 1'].replaceModal(<p>modal 1b</p>))
  expect(stack).toMatchObject([{ id, open: true, options: {} }])
  await open('modal 2')
  act(() => modal.closeAllModals())
  expect(stack.every((entry) => !entry.open)).toBe(true)
  await advance(300)
  expect(stack).toEqual([])
})

test('Escape closes one modal at a time and returns the focus', async () => {
  const onClose = vi.fn()
  await open('modal 1', { onClose })
  screen.getByText('modal 1').focus()
  await open('modal 2')
  expect(document.activeElement?.contains(screen.getByText('modal 2'))).toBe(true)

  fireEvent.keyDown(document.activeElement!, { key: 'Escape' })
  expect(document.activeElement).toBe(screen.getByText('modal 1'))
  expect(onClose).not.toHaveBeenCalled()
  await advance(300)

  fireEvent.keyDown(document.activeElement!, { key: 'Escape' })
  expect(document.activeElement).toBe(screen.getByText('opener'))
  expect(onClose).toHaveBeenCalledOnce()
  await advance(300)
  expect(stack).toEqual([])
})

test('a click beside a modal returns the focus to the opener', async () => {
  await open('modal 1')
  const dimmer = screen.getByLabelText('modal-dimmer')
  dimmer.focus()
  fireEvent.click(dimmer)
  expect(document.activeElement).toBe(screen.getByText('opener'))
})

test('a modal with confirmClose stays open until the user agrees to discard the text', async () => {
  const onClose = vi.fn()
  await open('modal 1', { confirmClose: 'Are you sure you want to cancel?', onClose })
  const ask = async (answer: string) => {
    fireEvent.keyDown(document.activeElement!, { key: 'Escape' })
    await advance(10)
    screen.getByText('Are you sure you want to cancel?')
    fireEvent.click(screen.getByText(answer))
    await advance(300)
  }
  await ask('Keep writing')
  expect(texts()).toEqual([['modal 1', true, false]])
  await ask('Discard')
  expect(stack).toEqual([])
  expect(onClose).not.toHaveBeenCalled()
})

test('the question to discard a text appears only once, even if the user tries to close the modal twice', async () => {
  await open('modal 1', { confirmClose: 'Are you sure you want to cancel?' })
  const leave = () => fireEvent.click(screen.getAllByLabelText('modal-dimmer')[0]!)
  leave()
  leave()
  await advance(10)
  leave()
  await advance(10)
  fireEvent.click(screen.getByText('Keep writing'))
  leave()
  await advance(10)
  fireEvent.click(screen.getByText('Discard'))
  await advance(300)
  expect(stack).toEqual([])
})

test.each([
  [990, 'mobile-menu'],
  [991, 'center-modal'],
])('a window of %i pixels shows the modal type "%s"', async (width, id) => {
  window.innerWidth = width
  await open('modal 1')
  expect(document.getElementById(id)?.contains(screen.getByText('modal 1'))).toBe(true)
})

test('the modal type "none" isn\'t rendered', async () => {
  act(() => void modal.newModal(<p>modal 1</p>, {}, { desktop: ModalType.None, mobile: ModalType.Center }))
  await advance(10)
  expect(stack).toHaveLength(1)
  expect(screen.queryByText('modal 1')).toBeNull()
})

test('closing a modal asks for confirmation if a field has changed, but not for a search field or an unchanged form', async () => {
  const ask = async (field: string, typed: string) => {
    const form =
      field === 'Search' ? (
        <form role="search">
          <input aria-label={field} />
        </form>
      ) : field === 'Remark' ? (
        <textarea aria-label={field} />
      ) : (
        <form>
          <input aria-label={field} defaultValue="Old" />
        </form>
      )
    act(() => void modal.newModal(form))
    await advance(10)
    const input = screen.getByLabelText(field)
    fireEvent.focus(input)
    fireEvent.input(input, { target: { value: typed } })
    fireEvent.keyDown(document, { key: 'Escape' })
    await advance(400)
    const isAsked = screen.queryByText(/cancel without saving/) !== null
    act(() => modal.closeAllModals())
    await advance(400)
    return isAsked
  }
  expect([await ask('Name', 'New'), await ask('Remark', 'New')]).toEqual([true, true])
  expect([await ask('Name', 'Old'), await ask('Search', 'New')]).toEqual([false, false])
})

function Steps() {
  const [step, setStep] = useState(1)
  return (
    <>
      <h2>Step {step}</h2>
      <button key={step} type="button" onClick={() => setStep(2)}>
        Next
      </button>
    </>
  )
}

test('a modal without a heading is named after its opener, not after the text in its search field', async () => {
  act(
    () =>
      void modal.newModal(
        <header>
          <form role="search">
            <input defaultValue="Gre" />
          </form>
        </header>,
      ),
  )
  await advance(10)
  expect(screen.getByRole('dialog').ariaLabel).toBe('opener')
})

test('when a form in a modal goes to its next step, the modal is named after the new heading, which also gets the focus', async () => {
  await open('modal 1')
  act(() => void modal.newModal(<Steps />))
  await advance(10)
  const next = screen.getByText('Next')
  next.focus()
  fireEvent.click(next)
  await advance(0)
  expect(screen.getAllByRole('dialog').at(-1)!.ariaLabel).toBe('Step 2')
  expect(document.activeElement?.textContent).toBe('Step 2')
})

function Rows() {
  const [rows, setRows] = useState(['Adult', 'Child', 'Dog'])
  const remove = (row: string) => setRows(rows.filter((each) => each !== row))
  return rows.map((row) => (
    <button key={row} type="button" onClick={() => remove(row)}>
      {row}
    </button>
  ))
}
test('when the focused row of a list is removed, the focus moves to the row beside it', async () => {
  act(() => void modal.newModal(<Rows />))
  await advance(300)
  for (const [removed, next] of [
    ['Child', 'Dog'],
    ['Dog', 'Adult'],
  ]) {
    screen.getByText(removed).focus()
    fireEvent.click(screen.getByText(removed))
    await advance(0)
    expect(document.activeElement?.textContent).toBe(next)
    expect(screen.getByText(next).tabIndex).toBe(0)
  }
})
