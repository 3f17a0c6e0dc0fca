// @vitest-environment happy-dom
import { cleanup, render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { afterEach, expect, it, vi } from 'vitest'
import { ModalStackProvider } from '../../../dsc/overlay/ModalStackProvider'
import { ChoiceList } from './ChoiceList'

afterEach(cleanup)

it('an answer can contain several options and a custom text that begins like an option', async () => {
  const onChange = vi.fn()
  const question = { options: ['Apple', 'Pear', 'Plum'], selectMultiple: true, allowOther: true }
  render(
    <ModalStackProvider>
      <ChoiceList question={question} value={['Pear']} onChange={onChange} />
    </ModalStackProvider>,
  )
  const press = (name: string) => userEvent.click(screen.getByRole('button', { name }))
  await press('Plum')
  await userEvent.type(screen.getByPlaceholderText('Other...'), 'Apple juice')
  await press('Pear')
  expect(onChange).toHaveBeenLastCalledWith(['Plum', 'Apple juice'])
  await userEvent.clear(screen.getByPlaceholderText('Other...'))
  expect(onChange).toHaveBeenLastCalledWith(['Plum'])
})
