// @vitest-environment happy-dom
import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { use } from 'react'
import { expect, it } from 'vitest'
import { ToastContext, ToastProvider } from '../../dsc/toast/ToastProvider'
import { useCutTextNotice } from './useCutTextNotice'

function Form() {
  useCutTextNotice()
  const { toast } = use(ToastContext)
  return (
    <>
      <input maxLength={10} defaultValue="Mill" />
      <p role="status">{toast.isVisible && toast.toastText}</p>
    </>
  )
}

it('says that the end of a pasted text is missing, but only if it is', async () => {
  render(<Form />, { wrapper: ToastProvider })
  const field = screen.getByRole<HTMLInputElement>('textbox')
  await userEvent.tripleClick(field)
  await userEvent.paste('Green\r\nMill\r\n')
  expect(screen.getByRole('status').textContent).toBe('')
  field.setSelectionRange(0, 5)
  await userEvent.paste('Old Water ')
  expect(screen.getByRole('status').textContent).toMatch('The end of your text is missing')
})
