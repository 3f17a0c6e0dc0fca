// @vitest-environment happy-dom
import { fireEvent, render, screen } from '@testing-library/react'
import { useState } from 'react'
import { expect, test } from 'vitest'
import { TextField } from './TextField'
import { useCapitals } from './useCapitals'

function Code() {
  const [code, setCode] = useState('')
  return <TextField {...useCapitals(code, setCode)} label="Code" hint={code} />
}

test('a code is reported in capitals, while the field keeps the letters that the keyboard has sent', () => {
  render(<Code />)
  const field = screen.getByLabelText<HTMLInputElement>('Code')
  fireEvent.change(field, { target: { value: 'summer' } })
  expect(field.value).toBe('summer')
  screen.getByText('SUMMER')
})
