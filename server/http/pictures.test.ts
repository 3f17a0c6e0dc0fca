import { mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import sharp from 'sharp'
import { afterAll, expect, test } from 'vitest'
import { pictureFor } from './pictures'

const folder = mkdtempSync(join(tmpdir(), 'pictures-'))
afterAll(() => rmSync(folder, { recursive: true }))

const path = join(folder, 'river')
const wish = (query: string) => new URLSearchParams(query)

test('a picture is made smaller once, upright, and never larger', async () => {
  // The camera was held upright.
  await sharp({ create: { width: 800, height: 400, channels: 3, background: 'green' } })
    .withMetadata({ orientation: 6 })
    .jpeg()
    .toFile(path)
  const sizeOf = async (query: string) => {
    const { width, height, format } = await sharp(await pictureFor(path, 'image/jpeg', wish(query))).metadata()
    return [width, height, format]
  }
  expect(await sizeOf('width=150&quality=1')).toEqual([200, 400, 'webp'])
  expect(await sizeOf('width=9999')).toEqual([400, 800, 'webp'])
  expect(await pictureFor(path, 'image/jpeg', wish('width=180'))).toBe(await pictureFor(path, 'image/jpeg', wish('width=200')))
})

test.each([
  ['nothing is wished', 'image/jpeg', ''],
  ['the width is none', 'image/jpeg', 'width=wide'],
  ['it moves', 'image/gif', 'width=200'],
  ['it is broken', 'image/png', 'width=200'],
])('a picture stays as it is when %s', async (_, mimetype, query) => {
  const broken = join(folder, 'broken')
  writeFileSync(broken, 'no picture')
  expect(await pictureFor(broken, mimetype, wish(query))).toBeUndefined()
})
