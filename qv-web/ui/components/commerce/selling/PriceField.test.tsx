// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { PriceField } from './PriceField'

afterEach(cleanup)

test.each([
  ['12', 1200],
  ['12.5', 1250],
  ['12,50', 1250],
  ['$0.99', 99],
  ['1,200', 120_000],
  ['1.200,50 ', 120_050],
  ['٢٥٫٥٠', 2550],
  ['۲۵/۵۰', 2550],
  ['۱،۲۰۰،۵۰', 120_050],
  ['', 0],
])('the price "%s" is %i cents', (typed, cents) => {
  const onChange = vi.fn()
  render(<PriceField label="Price" value={1} onChange={onChange} />)
  fireEvent.change(screen.getByRole('textbox'), { target: { value: typed } })
  expect(onChange).toHaveBeenCalledWith(cents)
})
