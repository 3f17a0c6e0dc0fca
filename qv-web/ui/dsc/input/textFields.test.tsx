// @vitest-environment happy-dom
import { cleanup, render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { afterEach, expect, it } from 'vitest'
import { CountedTextInput } from './CountedTextInput'
import { FilledTextField } from './FilledTextField'
import { TextField, type TextFieldProps } from './TextField'

afterEach(cleanup)

it.each([
  ['its label', <TextField key="" label="Name" placeholder="Somebody" />, 'Name'],
  ['its placeholder', <TextField key="" placeholder="Somebody" />, 'Somebody'],
  ['the label of a multi-line field', <FilledTextField key="" multiline required label="Description" />, 'Description *'],
])('a text field gets its accessible name from %s', (_, field, name) => {
  render(field)
  screen.getByRole('textbox', { name })
})

it.each<[string, TextFieldProps, string, boolean]>([
  ['a hint', { hint: 'As on the letter' }, 'As on the letter', false],
  ['an error in place of the hint', { hint: 'As on the letter', error: 'Too short' }, 'Too short', true],
  ['a check that is still running', { error: 'Checking', isPending: true }, 'Checking', false],
])('a text field is described to screen readers by %s', (_, props, words, isWrong) => {
  render(<TextField label="Code" {...props} />)
  const field = screen.getByRole('textbox')
  expect(document.getElementById(field.getAttribute('aria-describedby')!)?.textContent).toBe(words)
  expect(field.getAttribute('aria-invalid')).toBe(isWrong ? 'true' : null)
  expect(screen.queryAllByRole('alert')).toHaveLength(isWrong ? 1 : 0)
})

function Name() {
  const [name, setName] = useState('Noor')
  const check = { validateFunc: (text: string) => text !== '', validateMsg: 'A name is needed' }
  return <CountedTextInput {...check} showCount maxCharacter={10} value={name} handleChange={({ target }) => setName(target.value)} />
}

it('a text field counts the remaining characters, and keeps the focus when an error appears', async () => {
  render(<Name />)
  screen.getByText('6')
  const field = screen.getByRole('textbox')
  await userEvent.clear(field)
  screen.getByText('A name is needed')
  await userEvent.keyboard('Li')
  screen.getByText('8')
  expect(screen.getByRole('textbox')).toHaveProperty('value', 'Li')
  expect(screen.queryByRole('alert')).toBeNull()
})
