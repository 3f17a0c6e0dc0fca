// @vitest-environment happy-dom
import { act, cleanup, render, screen } from '@testing-library/react'
import { filestackClient, type UploadedFile, type UploadOptions } from 'qv-core/services/files/filestackClient'
import { useState } from 'react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { ModalStackProvider } from '../overlay/ModalStackProvider'
import { CloseGuardContext, useCloseGuard, useIsUploading } from '../overlay/useCloseGuard'
import { useFileUpload } from './useFileUpload'

vi.mock('qv-core/services/files/filestackClient', () => ({ filestackClient: { multiupload: vi.fn() } }))

const chosen: string[] = []
let field: ReturnType<typeof useFileUpload>
function Field({ change }: { change(url: string): void }) {
  field = useFileUpload({ onUpload: (url) => change(url!), onError: ({ message }) => change(message) })
  return null
}

let setPage: (page: 'field' | 'other' | 'closed') => void
function Form() {
  const [page, set] = useState<'field' | 'other' | 'closed'>('field')
  setPage = set
  const { guard } = useCloseGuard(() => undefined, { isOpen: page !== 'closed' })
  return (
    <CloseGuardContext value={guard}>
      {page !== 'other' && <Field change={(url) => chosen.push(url)} />}
      <Save />
    </CloseGuardContext>
  )
}
const Save = () => <button type="button">{useIsUploading() ? 'wait' : 'save'}</button>

/** Finishes each upload, by file name. */
const ends: Record<string, () => Promise<void>> = {}
const begin = (name: string) => act(async () => void field.upload(new File(['x'], name)))
const isWaiting = () => screen.queryByText('wait') !== null

beforeEach(() => {
  chosen.length = 0
  vi.mocked(filestackClient.multiupload).mockImplementation(
    ([{ name }]: File[], { signal }: UploadOptions = {}) =>
      new Promise<UploadedFile[]>((resolve, reject) => {
        ends[name] = () => act(async () => resolve([{ url: `/files/${name}` } as UploadedFile]))
        signal!.onabort = () => reject(signal!.reason)
      }),
  )
  render(
    <ModalStackProvider>
      <Form />
    </ModalStackProvider>,
  )
})
afterEach(cleanup)

test('the file dialog lists the picture formats, so that iPhones convert their photos to JPEG', () => {
  expect(field.fileSelector?.accept).toMatch(/^image\/jpeg,image\/png,/)
})

test('a form waits for an upload even if its field is no longer on the screen, and gets the URL', async () => {
  await begin('river.png')
  act(() => setPage('other'))
  expect(isWaiting()).toBe(true)
  await ends['river.png']()
  expect([isWaiting(), chosen]).toEqual([false, ['/files/river.png']])
})

test('closing a form cancels its upload', async () => {
  await begin('river.png')
  await act(async () => setPage('closed'))
  await ends['river.png']()
  expect([isWaiting(), chosen]).toEqual([false, []])
})

test('choosing another file replaces the upload in progress', async () => {
  await begin('large.png')
  await begin('small.png')
  expect(isWaiting()).toBe(true)
  await ends['small.png']()
  expect([isWaiting(), chosen]).toEqual([false, ['/files/small.png']])
})
