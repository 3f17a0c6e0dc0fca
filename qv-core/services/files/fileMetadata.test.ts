import { beforeEach, expect, it, vi } from 'vitest'
import { getUrlFromUrlParams } from './fileCdn'
import { DEFAULT_FILE_METADATA, getMetadata } from './fileMetadata'

const store = new Map<string, unknown>()
vi.mock('idb-keyval', () => ({
  get: async (key: string) => store.get(key),
  set: async (key: string, value: unknown) => void store.set(key, value),
}))

const stored = () => Object.keys((store.get('ImageMetadata') as object) ?? {})
const url = getUrlFromUrlParams(['auto_image', 'H'])

beforeEach(() => store.clear())

it('the metadata of a file is fetched only once, and a measured image size replaces the one it contains', async () => {
  const fetched = vi.fn(async (url: string) =>
    Response.json(url.includes('imagesize') ? { width: 640 } : { mimetype: 'image/png', width: 0 }),
  )
  vi.stubGlobal('fetch', fetched)
  expect(await getMetadata(url)).toMatchObject({ mimetype: 'image/png', width: 640 })
  expect(await getMetadata(url)).toMatchObject({ width: 640 })
  expect(fetched).toHaveBeenCalledTimes(2)
})

it("an error response to a request for file metadata isn't cached", async () => {
  vi.stubGlobal('fetch', async () => Response.json({ error: 'over quota' }, { status: 403 }))
  expect(await getMetadata(url)).toBe(DEFAULT_FILE_METADATA)
  expect(stored()).toEqual([])
})

it('the metadata of at most 200 files is cached', async () => {
  store.set('ImageMetadata', Object.fromEntries(Array.from({ length: 200 }, (_, index) => [`old${index}`, DEFAULT_FILE_METADATA])))
  vi.stubGlobal('fetch', async () => Response.json({}))
  await getMetadata(url)
  expect(stored()).toHaveLength(200)
  expect(stored()).toContain('H')
})
