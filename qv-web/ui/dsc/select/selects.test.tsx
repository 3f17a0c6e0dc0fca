// @vitest-environment happy-dom
import { cleanup, render, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import type { ReactElement } from 'react'
import { afterEach, expect, it, vi } from 'vitest'
import { ModalRenderer } from '../overlay/ModalRenderer'
import { ModalStackProvider } from '../overlay/ModalStackProvider'
import { OverlayRoots } from '../overlay/OverlayRoots'
import { EditScreenTagSelect } from './EditScreenTagSelect'
import { ModalSelect } from './ModalSelect'
import { ModalValueSelect } from './ModalValueSelect'

const show = (element: ReactElement) =>
  render(
    <ModalStackProvider>
      {element}
      <OverlayRoots />
      <ModalRenderer />
    </ModalStackProvider>,
  )

afterEach(async () => {
  // Modals take a moment to close.
  await waitFor(() => expect(document.querySelector('.modal')).toBeNull())
  cleanup()
})

it('ModalSelect reports the chosen value, and the empty text when cleared', async () => {
  const onChange = vi.fn()
  const labels = { weekly: 'Every week', never: 'Only once' }
  show(<ModalSelect options={['weekly', 'never']} displayValues={labels} value="weekly" onChange={onChange} clearable />)
  await userEvent.click(screen.getByRole('button', { name: 'Clear' }))
  expect(onChange).toHaveBeenLastCalledWith('')
  await userEvent.click(screen.getByRole('button', { name: 'Every week' }))
  await userEvent.click(await screen.findByRole('button', { name: 'Only once' }))
  expect(onChange).toHaveBeenLastCalledWith('never')
})

it('ModalValueSelect compares objects by content', () => {
  const options = [{ display: 'One to five', value: { min: 1, max: 5 } }]
  show(<ModalValueSelect options={options} value={{ min: 1, max: 5 }} onChange={vi.fn()} />)
  expect(screen.getByRole('button', { name: 'One to five' })).toBeTruthy()
})

it('EditScreenTagSelect adds and removes values, and runs actions without selecting them', async () => {
  const handleAddToList = vi.fn()
  const handleRemoveFromList = vi.fn()
  const create = vi.fn()
  const options = [
    { text: 'Group', value: 'group' },
    { text: 'Book', value: 'book' },
    { text: 'New...', value: 'new', onClick: create },
  ]
  show(
    <EditScreenTagSelect
      target="displayReference"
      options={options}
      selected={['group', 'gone']}
      handleAddToList={handleAddToList}
      handleRemoveFromList={handleRemoveFromList}
    />,
  )
  const list = screen.getByRole('combobox')
  expect([...list.children].map(({ textContent }) => textContent)).toEqual(['- Select -', 'Book', 'New...'])
  await userEvent.selectOptions(list, 'book')
  await userEvent.selectOptions(list, 'new')
  expect(handleAddToList).toHaveBeenCalledExactlyOnceWith('displayReference', 'book')
  expect(create).toHaveBeenCalledOnce()
  await userEvent.click(screen.getByText('gone'))
  expect(handleRemoveFromList).toHaveBeenCalledExactlyOnceWith('displayReference', 'gone')
})
