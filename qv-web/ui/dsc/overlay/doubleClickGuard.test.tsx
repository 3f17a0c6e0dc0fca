// @vitest-environment happy-dom
import { act, render, screen } from '@testing-library/react'
import { useState } from 'react'
import { expect, test, vi } from 'vitest'
import './doubleClickGuard'

function Options() {
  const [options, setOptions] = useState(['Yes', 'No', 'Maybe'])
  return options.map((option, index) => (
    <p key={index}>
      {option}
      <button type="button" onClick={() => setOptions(options.toSpliced(index, 1))}>
        Remove
      </button>
      <button type="button" onClick={() => setOptions(options.with(index, `${option}!`))}>
        Add an exclamation mark
      </button>
    </p>
  ))
}

/** Clicks by hand, several times in quick succession. */
function click(name: string, times: number) {
  const button = screen.getAllByText(name)[0]
  document.elementFromPoint = () => button
  for (let detail = 1; detail <= times; detail += 1) {
    const click = new MouseEvent('click', { bubbles: true, cancelable: true, detail })
    Object.defineProperty(click, 'isTrusted', { value: true })
    act(() => void button.dispatchEvent(click))
  }
}

test('a double click on "Remove" removes one row of a list, but both clicks count on buttons that remove nothing', () => {
  const { container } = render(<Options />)
  const rows = () => [...container.querySelectorAll('p')].map(({ firstChild }) => firstChild!.textContent)
  click('Remove', 3)
  expect(rows()).toEqual(['No', 'Maybe'])
  click('Add an exclamation mark', 2)
  expect(rows()).toEqual(['No!!', 'Maybe'])
})

test('a double click on a toggle presses it once', () => {
  const press = vi.fn()
  render(
    <button type="button" aria-pressed={false} onClick={press}>
      Heart
    </button>,
  )
  click('Heart', 2)
  expect(press).toHaveBeenCalledOnce()
})
