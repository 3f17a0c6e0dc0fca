// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { createFileField, openFileDialog } from './fileField'

test('the file input is in the document while its dialog is open', () => {
  const chosen: File[][] = []
  const field = createFileField('image/*', (files) => chosen.push(files))
  const river = new File(['x'], 'river.png')
  for (const answer of ['cancel', 'change']) {
    openFileDialog(field)
    expect(field.isConnected).toBe(true)
    Object.defineProperty(field, 'files', { value: [river], configurable: true })
    field.dispatchEvent(new Event(answer))
    expect(field.isConnected).toBe(false)
  }
  expect(chosen).toEqual([[river]])
})
