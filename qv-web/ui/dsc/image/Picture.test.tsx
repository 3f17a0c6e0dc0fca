// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render } from '@testing-library/react'
import { FILE_CDN_HOST } from 'qv-core/rules/ownPictures'
import { afterEach, expect, it, vi } from 'vitest'
import { Picture } from './Picture'

const metadata = vi.hoisted(() => ({ mimetype: 'image/png' }))
vi.mock('qv-core/services/files/fileMetadata', () => ({ getMetadata: async () => metadata }))

const url = `https://${FILE_CDN_HOST}/H`
const images = () => [...document.querySelectorAll('img')]

async function show(mimetype: string, props = {}) {
  metadata.mimetype = mimetype
  await act(async () => render(<Picture url={url} disableLink {...props} />))
}

afterEach(cleanup)

it('shows a low-resolution preview until the full picture has loaded', async () => {
  await show('image/png')
  const [preview, full] = images()
  expect(preview.src).toContain('/quality=value:1/resize=width:100/')
  expect(full.srcset).toMatch(/200w, .*400w, .*600w$/)
  expect(full.className).toBe('hidden')
  fireEvent.load(full)
  expect([preview.className, full.className]).toEqual(['picture-preview hidden', ''])
})

it("falls back to the original URL if the service can't resize the picture", async () => {
  await show('image/png')
  fireEvent.error(images()[1])
  expect(images()[1].src).toBe(url)
  expect(images()[1].srcset).toBe('')
})

it('shows a default picture for a broken URL and calls onLoad', async () => {
  const onLoad = vi.fn()
  await show('image/png', { onLoad })
  fireEvent.error(images()[0])
  expect(images()).toHaveLength(1)
  expect(images()[0].src).toContain('coffee')
  expect(onLoad).toHaveBeenCalledOnce()
})

it('shows a default picture if the preview and the full picture fail at the same moment', async () => {
  await show('image/png')
  const [preview, full] = images()
  act(() => {
    fireEvent.error(preview)
    fireEvent.error(full)
  })
  expect(images().map(({ src }) => src)).toEqual([expect.stringContaining('coffee')])
})

it('a GIF is also offered as WebP at half its width', async () => {
  await show('image/gif')
  expect(document.querySelector('source')?.srcset).toMatch(/output=format:webp\/H 100w/)
})
