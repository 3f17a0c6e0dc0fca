// @vitest-environment happy-dom
import { cleanup, render, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { MemoryRouter, useLocation } from 'react-router'
import { afterEach, expect, it, vi } from 'vitest'
import { ModalRenderer } from '../overlay/ModalRenderer'
import { ModalStackProvider } from '../overlay/ModalStackProvider'
import { OverlayRoots } from '../overlay/OverlayRoots'
import { DropdownMenu } from './DropdownMenu'

const onClick = vi.fn()
const MENU = [
  { id: 1, title: 'Edit', onClick },
  { id: 2, title: 'See Profile', to: '/u/2' },
  { id: 3, title: 'Share', onClick },
]

const Path = () => <output>{useLocation().pathname}</output>

function open(width: number) {
  window.innerWidth = width
  render(
    <MemoryRouter initialEntries={['/home']}>
      <ModalStackProvider>
        <DropdownMenu ariaLabel="Actions" menuList={MENU} />
        <Path />
        <OverlayRoots />
        <ModalRenderer />
      </ModalStackProvider>
    </MemoryRouter>,
  )
  return userEvent.click(screen.getByRole('button', { name: 'Actions' }))
}

afterEach(() => {
  cleanup()
  onClick.mockClear()
})

it('in a wide window, a menu opens as a popup that works with the keyboard', async () => {
  await open(991)
  const focused = () => document.activeElement?.textContent
  expect(focused()).toBe('Edit')
  await userEvent.keyboard('{ArrowUp}')
  expect(focused()).toBe('Share')
  await userEvent.keyboard('{ArrowDown}s')
  expect(focused()).toBe('See Profile')
  await userEvent.keyboard('{Escape}')
  expect(screen.queryByRole('menu')).toBeNull()
  expect(document.activeElement).toBe(screen.getByRole('button', { name: 'Actions' }))
})

it('clicking a menu entry runs its action and closes the menu', async () => {
  await open(991)
  await userEvent.click(screen.getByRole('menuitem', { name: 'Share' }))
  expect(onClick).toHaveBeenCalledExactlyOnceWith(3, 'Share')
  expect(screen.queryByRole('menu')).toBeNull()
  expect(document.activeElement).toBe(screen.getByRole('button', { name: 'Actions' }))
})

it('in a narrow window, a menu opens as a sheet, which closes when the user follows a link', async () => {
  await open(990)
  const sheet = await screen.findByRole('dialog')
  expect(screen.queryByRole('menu')).toBeNull()
  await userEvent.click(screen.getByRole('link', { name: 'See Profile' }))
  expect(screen.getByText('/u/2')).toBeTruthy()
  await waitFor(() => expect(document.contains(sheet)).toBe(false))
})
