// @vitest-environment happy-dom
import { render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import SidebarFormDrawer from './SidebarFormDrawer'

vi.mock('../group/screens', () => ({ CreateGroupFlow: () => <input />, EditGroupFlow: () => null }))

test('a form in the sidebar is only reused for the same group or posting', () => {
  const form = (parentId: string) => (
    <SidebarFormDrawer options={{ form: 'creategroup', data: { initialGeneratorAnswers: { parentId } } }} afterUpdate={null} />
  )
  const { rerender } = render(form('rowers'))
  const field = screen.getByRole('textbox')
  rerender(form('rowers'))
  expect(field.isConnected).toBe(true)
  rerender(form('choir'))
  expect(field.isConnected).toBe(false)
})
