// @vitest-environment happy-dom
import { act, cleanup, renderHook } from '@testing-library/react'
import { filestackClient } from 'qv-core/services/files/filestackClient'
import { type ReactNode, useState } from 'react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { ToastContext } from '../toast/ToastProvider'
import { downscaleImage } from './downscaleImage'
import type { ImageUploadState } from './imageUploadState'
import { useImageUpload } from './useImageUpload'

vi.mock('qv-core/services/files/filestackClient', () => ({ filestackClient: { multiupload: vi.fn() } }))
vi.mock('./downscaleImage', () => ({ downscaleImage: vi.fn(async (file: File) => file) }))

const file = new File(['x'], 'river.png', { type: 'image/png' })
const uploaded = { url: '/files/1/river.png', filename: 'river.png', mimetype: 'image/png', size: 1 }
const showToast = vi.fn()
const onUploaded = vi.fn()
const states: ImageUploadState[] = []
let input: HTMLInputElement

const wrapper = ({ children }: { children: ReactNode }) => <ToastContext value={{ showToast } as never}>{children}</ToastContext>

beforeEach(() => {
  vi.spyOn(HTMLInputElement.prototype, 'click').mockImplementation(function (this: HTMLInputElement) {
    input = this
  })
  vi.spyOn(URL, 'createObjectURL').mockReturnValue('blob:river')
  states.length = 0
  const { result } = renderHook(
    () => {
      const [state, setState] = useState<ImageUploadState>({ image: '/before.png' })
      states.push(state)
      return useImageUpload(setState, onUploaded)
    },
    { wrapper },
  )
  result.current()
})

afterEach(() => {
  cleanup()
  vi.clearAllMocks()
})

async function choose(chosen: File) {
  Object.defineProperty(input, 'files', { configurable: true, value: [chosen] })
  await act(async () => input.onchange!(new Event('change')))
}

it('a chosen picture is shown from the device until its upload has finished', async () => {
  let finish = (_: (typeof uploaded)[]) => {}
  vi.mocked(filestackClient.multiupload).mockReturnValueOnce(
    new Promise((resolve) => {
      finish = resolve
    }),
  )
  await choose(file)
  expect(states.at(-1)).toEqual({ image: 'blob:river', loading: { type: 'uploading' } })
  act(() => vi.mocked(filestackClient.multiupload).mock.calls[0][1]!.onProgress!({ totalPercent: 45 }))
  expect(states.at(-1)).toEqual({ image: 'blob:river', loading: { type: 'uploading', progress: 45 } })
  await act(async () => finish([uploaded]))
  expect(states.at(-1)).toEqual({ image: uploaded.url })
  expect(onUploaded).toHaveBeenCalledExactlyOnceWith(uploaded.url)
})

it.each([
  [
    'is interrupted',
    () => vi.mocked(filestackClient.multiupload).mockRejectedValueOnce(new Error('The upload broke off.')),
    'The upload broke off.',
  ],
  ['is rejected', () => vi.mocked(downscaleImage).mockRejectedValueOnce(new Error('Too large!')), 'Too large!'],
])('when an upload %s, the previous picture returns, and the same file can be chosen again', async (_, fail, message) => {
  fail()
  await choose(file)
  expect(states.at(-1)).toEqual({ image: '/before.png' })
  expect(showToast).toHaveBeenCalledWith(message, null, expect.any(Number))
  expect(onUploaded).not.toHaveBeenCalled()

  vi.mocked(filestackClient.multiupload).mockResolvedValueOnce([uploaded])
  await choose(file)
  expect(states.at(-1)).toEqual({ image: uploaded.url })
})
