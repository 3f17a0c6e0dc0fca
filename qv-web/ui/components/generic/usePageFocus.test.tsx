// @vitest-environment happy-dom
import { act, cleanup, render, screen } from '@testing-library/react'
import { createMemoryRouter, RouterProvider, useLocation } from 'react-router'
import { afterEach, expect, test } from 'vitest'
import { usePageFocus } from './usePageFocus'

afterEach(cleanup)

function Lesson() {
  usePageFocus()
  const { search } = useLocation()
  return (
    <main>
      <h1>Two knots</h1>
      <button type="button">Choose</button>
      {!search.includes('survey') && <button type="button">Start</button>}
    </main>
  )
}

test.each([
  ['Start', 'Two knots'],
  ['Choose', 'Choose'],
])('navigation within a page moves the focus only if the focused button disappears: from "%s" to "%s"', async (before, after) => {
  const router = createMemoryRouter([{ path: '*', element: <Lesson /> }], { initialEntries: ['/course/knots'] })
  render(<RouterProvider router={router} />)
  screen.getByText(before).focus()
  await act(() => router.navigate('/course/knots?tab=survey'))
  expect(document.activeElement?.textContent).toBe(after)
})
