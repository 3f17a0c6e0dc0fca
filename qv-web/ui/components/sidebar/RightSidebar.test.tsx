// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { type ComponentType, use } from 'react'
import { MemoryRouter, useLocation } from 'react-router'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { ModalRenderer } from '../../dsc/overlay/ModalRenderer'
import { ModalStackProvider } from '../../dsc/overlay/ModalStackProvider'
import { OverlayRoots } from '../../dsc/overlay/OverlayRoots'
import { type SidebarActions, SidebarActionsContext, SidebarProvider } from '../../dsc/sidebar/SidebarProvider'
import { SIDEBAR_COMPONENT, SIDEBAR_POSTING } from '../../dsc/sidebar/sidebarTypes'
import { RightSidebar } from './RightSidebar'

let actions: SidebarActions
let url: string

function Page() {
  actions = use(SidebarActionsContext)
  const { pathname, search } = useLocation()
  url = pathname + search
  return null
}

/** The actions as a panel sees them. */
let panelActions: SidebarActions
function Panel() {
  panelActions = use(SidebarActionsContext)
  return null
}

const open = (path = '/home') =>
  render(
    <MemoryRouter initialEntries={[path]}>
      <ModalStackProvider>
        <OverlayRoots />
        <SidebarProvider>
          <Page />
          <RightSidebar />
          <ModalRenderer />
        </SidebarProvider>
      </ModalStackProvider>
    </MemoryRouter>,
  )

const title = () => screen.getByRole('heading', { level: 2 }).textContent
const wait = (milliseconds: number) => act(() => vi.advanceTimersByTime(milliseconds))

beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

test('a URL parameter opens the comments in the sidebar, and is removed when they are closed', () => {
  open('/c/post?showComments=post')
  expect(title()).toBe('Comments')
  act(() => actions.hideSidebar())
  expect(title()).toBe('Comments')
  wait(400)
  expect(title()).toBe('')
  expect(url).toBe('/c/post')
})

test('a panel that opens while the sidebar is closing stays open', () => {
  open()
  act(() => actions.showSidebar(SIDEBAR_POSTING))
  act(() => actions.hideSidebar())
  wait(200)
  act(() => actions.showSidebar(SIDEBAR_COMPONENT, null, () => <p>A panel</p>))
  wait(1000)
  expect(screen.getByText('A panel')).toBeTruthy()
})

test('a sidebar panel can close itself, but not the panel that has replaced it', () => {
  open()
  act(() => actions.showSidebar(SIDEBAR_COMPONENT, null, Panel))
  const { hideSidebar } = panelActions
  act(() => actions.showSidebar(SIDEBAR_COMPONENT, null, () => <p>A form</p>))
  act(() => hideSidebar())
  wait(400)
  expect(screen.getByText('A form')).toBeTruthy()
  act(() => actions.hideSidebar())
  wait(400)
  expect(screen.queryByText('A form')).toBeNull()
})

test('a panel with a changed text is only replaced by another one if the user agrees to discard the text', () => {
  const form = () => <textarea aria-label="Introduction" />
  const show = (panel: ComponentType) => act(() => actions.showSidebar(SIDEBAR_COMPONENT, null, panel))
  const answer = (label: string) => {
    wait(10)
    fireEvent.click(screen.getByText(label))
    wait(400)
  }
  open()
  show(() => <p>Details</p>)
  show(form)
  const field = screen.getByLabelText('Introduction')
  fireEvent.focus(field)
  fireEvent.input(field, { target: { value: 'I like locks.' } })
  show(form)
  show(() => <p>Applicants</p>)
  answer('Keep writing')
  expect(screen.getByLabelText('Introduction')).toBe(field)
  show(() => <p>Applicants</p>)
  answer('Discard')
  expect(field.isConnected).toBe(false)
  expect(screen.getByText('Applicants')).toBeTruthy()
})

test("the sidebar's title comes from the options, the panel or the panel's type, in this order", () => {
  open()
  act(() => actions.showSidebar(SIDEBAR_POSTING))
  expect(title()).toBe('Posting Details')
  act(() => actions.setHeaderTitle('Gardener'))
  expect(title()).toBe('Gardener')
  act(() => actions.showSidebar(SIDEBAR_POSTING, null, null, 'shrink', { sliderTitle: 'Job' }))
  expect(title()).toBe('Job')
})
