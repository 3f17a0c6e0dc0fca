// @vitest-environment happy-dom
import { fireEvent, render, screen } from '@testing-library/react'
import i18next from 'i18next'
import { useState } from 'react'
import { initReactI18next } from 'react-i18next'
import { afterEach, beforeAll, expect, it, vi } from 'vitest'
import PhoneInput from './PhoneInput'

beforeAll(() => i18next.use(initReactI18next).init({ lng: 'en' }))
afterEach(() => vi.unstubAllGlobals())

function Form() {
  const [phone, setPhone] = useState('')
  return (
    <>
      <PhoneInput label="Phone" value={phone} onChange={setPhone} />
      <output>{phone}</output>
    </>
  )
}

it('a digit typed just as the phone rules have loaded is kept', async () => {
  vi.stubGlobal('requestIdleCallback', setTimeout)
  render(<Form />)
  const field = screen.getByRole<HTMLInputElement>('textbox')
  const type = (value: string) => fireEvent.input(field, { target: { value } })
  type('202555014')
  // React must run its effects in their own time, as in a browser.
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', false)
  // The list of countries grows when the rules have loaded.
  new MutationObserver((_changes, observer) => {
    observer.disconnect()
    type('2025550144')
  }).observe(screen.getByRole('combobox'), { childList: true })
  await vi.waitFor(() => expect(screen.getAllByRole('option').length).toBeGreaterThan(100))
  await vi.waitFor(() => expect(screen.getByRole('status').textContent).toBe('+12025550144'))
  expect(field.value).toBe('2025550144')
})
