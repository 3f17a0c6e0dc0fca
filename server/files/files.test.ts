import { mkdtemp, readdir, readFile, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import sharp from 'sharp'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { createToken } from '../account/session'
import { startServer } from '../http/server'
import { settings } from '../settings'
import { openDatabase } from '../store/database'
import { cards, users } from '../store/records'
import { findFileByUrl } from './fileStore'

const disk = vi.hoisted(() => ({ isFull: false }))
vi.mock(import('node:fs/promises'), async (load) => {
  const { statfs, ...promises } = await load()
  const reportSpace = async (path: string) => ({ ...(await statfs(path)), ...(disk.isFull && { bavail: 10 }) })
  return { ...promises, statfs: reportSpace as typeof statfs }
})

let address: string
let stop: () => Promise<void>

beforeAll(async () => {
  settings.dataFolder = await mkdtemp(join(tmpdir(), 'files-'))
  openDatabase(':memory:')
  const served = await startServer(0)
  address = `http://127.0.0.1:${served.port}`
  stop = served.stop
})
afterAll(async () => {
  await stop()
  await rm(settings.dataFolder, { recursive: true })
})

async function upload(filename: string, type: string, body: Buffer) {
  const response = await fetch(`${address}/upload?${new URLSearchParams({ filename })}`, {
    method: 'POST',
    headers: { 'Content-Type': type },
    body: new Uint8Array(body),
  })
  return (await response.json()) as { url: string; mimetype: string; size: number; message?: string }
}

const download = async (path: string) => Buffer.from(await (await fetch(address + path)).arrayBuffer())
const stored = () => readdir(join(settings.dataFolder, 'files'))

const photo = () => sharp({ create: { width: 1000, height: 600, channels: 3, background: '#286' } })

test('location data is removed from an uploaded video, while songs and raw photos stay as they are', async () => {
  const box = (name: string, ...inner: (string | Buffer)[]) => {
    const content = Buffer.concat(inner.map((each) => Buffer.from(each)))
    const head = Buffer.alloc(8)
    head.writeUInt32BE(content.length + 8)
    head.write(name, 4, 'latin1')
    return Buffer.concat([head, content])
  }
  const video = (brand: string) =>
    Buffer.concat([
      box('ftyp', brand),
      box('mdat', 'udta'),
      box('uuid', 'there'),
      box('moov', box('udta', 'here'), box('trak', box('tkhd', 'turned'), box('uuid', 'round'), box('meta', 'there'))),
    ])
  const movie = video('qt  ')
  const { url } = await upload('mill.mov', 'video/quicktime', movie)
  const stored = (await download(url)).toString('latin1')
  expect([stored.length, stored.match(/udta|uuid|meta|free|turned|here/g)]).toEqual([
    movie.length,
    ['udta', 'free', 'free', 'turned', 'uuid', 'free'],
  ])
  for (const other of [video('M4A '), video('crx ')])
    expect(await download((await upload('other', 'application/octet-stream', other)).url)).toEqual(other)
})

test("a video with thousands of nested boxes can't exhaust the memory", async () => {
  const nested = `\0\0\0\x0cftypqt  ${'\0\0\0\0moov'.repeat(2000)}\0\0\0\x0cudtahere`
  const sent = Buffer.from(nested, 'latin1')
  expect(await download((await upload('nested.mov', 'video/quicktime', sent)).url)).toEqual(sent)
})

test('SVG files and overlong animations are rejected as pictures', async () => {
  const drawing = Buffer.from('<svg xmlns="http://www.w3.org/2000/svg" width="10" height="10"/>')
  expect((await upload('drawing.png', 'image/png', drawing)).message).toContain("can't be shown")
  const frames = await sharp({ create: { width: 2, height: 4000, channels: 3, background: '#286', pageHeight: 2 } as never })
    .gif({ keepDuplicateFrames: true })
    .toBuffer()
  expect((await upload('long.gif', 'image/gif', frames)).message).toMatch(/frames|can't be shown/)
})

test('an uploaded picture is turned upright and stored without location data, and can be requested in other widths', async () => {
  const location = { IFD3: { GPSLatitudeRef: 'N', GPSLatitude: '51/1 30/1 0/1' } }
  const sent = await photo().jpeg().withExif(location).withMetadata({ orientation: 6 }).toBuffer()
  const { url } = await upload('mill.jpg', 'image/jpeg', sent)
  const whole = await sharp(await download(url)).metadata()
  expect([whole.width, whole.height, whole.exif, whole.orientation]).toEqual([600, 1000, undefined, undefined])

  const widths = await Promise.all(
    ['?width=150', '?width=150', '?width=9999'].map(async (query) => (await sharp(await download(url + query)).metadata()).width),
  )
  expect(widths).toEqual([200, 200, 600])
})

test('a PNG loses metadata that follows its pixels, and everything after its end', async () => {
  const picture = await photo().png().toBuffer()
  const location = Buffer.from('\0\0\0\x04tEXthere\0\0\0\0')
  const sent = Buffer.concat([picture.subarray(0, -12), location, picture.subarray(-12), Buffer.from('cropped away')])
  expect((await download((await upload('mill.png', 'image/png', sent)).url)).equals(picture)).toBe(true)
})

test('a PNG keeps all its colours when metadata is removed', async () => {
  const sent = await photo()
    .withExif({ IFD0: { Make: 'Camera' } })
    .png()
    .toBuffer()
  const { exif, isPalette } = await sharp(await download((await upload('mill.png', 'image/png', sent)).url)).metadata()
  expect([exif, isPalette]).toEqual([undefined, false])
})

test.each([
  ['a text declared as a picture', async () => Buffer.from('Dear all')],
  [
    'a truncated picture',
    async () => {
      const picture = photo()
        .jpeg()
        .withExif({ IFD0: { Artist: 'Noor' } })
      return (await picture.toBuffer()).subarray(0, 900)
    },
  ],
])('%s is rejected', async (_, makeContent) => {
  const before = await stored()
  const result = await upload('a.jpg', 'image/jpeg', await makeContent())
  expect([result.mimetype, result.message]).toEqual([undefined, expect.stringContaining("can't be shown")])
  expect(await stored()).toEqual(before)
})

test.each([
  ['a PDF document', 'a.pdf', 'application/pdf', async () => Buffer.from('%PDF-1.4'), 'application/pdf'],
  ['a picture with a wrong name and type', 'a.bin', 'application/octet-stream', () => photo().png().toBuffer(), 'image/png'],
  ['a UTF-8 text', 'a.txt', 'text/plain', async () => Buffer.from('Käse'), 'text/plain; charset=utf-8'],
  ['a windows-1252 text', 'a.txt', 'text/plain', async () => Buffer.from('Käse', 'latin1'), 'text/plain'],
  ['a windows-1252 text that ends with an accent', 'a.txt', 'text/plain', async () => Buffer.from('Café', 'latin1'), 'text/plain'],
])('%s is stored with its real type', async (_, name, type, makeContent, mimetype) => {
  expect((await upload(name, type, await makeContent())).mimetype).toBe(mimetype)
})

test.each([
  ['image/png, text/html', 'attachment'],
  ['image/svg+xml', 'attachment'],
  ['text/plain; charset=utf-8', 'inline'],
])('an HTML page uploaded as %s is served as %s', async (type, opened) => {
  const { url } = await upload('mill.png', type, Buffer.from('<h1>Your login has ended</h1>'))
  expect((await fetch(address + url)).headers.get('content-disposition')).toContain(opened)
})

test('uploads are rejected when the disk is nearly full, but pictures are still shown', async () => {
  const { url } = await upload('mill.png', 'image/png', await photo().png().toBuffer())
  disk.isFull = true
  expect((await upload('plan.txt', 'text/plain', Buffer.from('Plan'))).message).toContain('no space')
  expect((await sharp(await download(`${url}?width=100`)).metadata()).width).toBe(1000)
  expect(await (await fetch(`${address}/health`)).text()).toContain('The disk is full')
  disk.isFull = false
})

test('a file is deleted with the last record that refers to it', async () => {
  const { url } = await upload('plan.txt', 'text/plain', Buffer.from('Plan'))
  const post = (name: string) => cards.insert({ url: name, type: 'text', body: `See [the plan](${url}).` } as never)
  const [first, second] = [post('first'), post('second')]
  cards.remove(first._id)
  expect(await readFile(join(settings.dataFolder, 'files', findFileByUrl(url)!._id), 'utf8')).toBe('Plan')
  cards.update(second._id, { body: 'There is no plan.' })
  expect(findFileByUrl(url)).toBeUndefined()
  await expect.poll(async () => (await fetch(address + url)).status).toBe(404)
})

test("children can only upload photos if their guardian allows it, and guests of the quest edition can't upload any", async () => {
  const kim = users.insert({ type: 'child', profile: { full_name: 'Kim' }, created: 0 })
  const player = users.insert({ type: 'ephemeral', profile: { simple: { name: 'Hero' } }, created: 0 })
  const send = async ({ _id }: { _id: string }, type: string) => {
    const headers = { 'Content-Type': type, Authorization: `Bearer ${createToken(_id)}` }
    const body = type === 'text/plain' ? 'A kite' : new Uint8Array(await photo().png().toBuffer())
    return (await fetch(`${address}/upload?filename=kite`, { method: 'POST', headers, body })).status
  }
  for (const who of [kim, player])
    expect([await send(who, 'image/png'), await send(who, 'application/octet-stream'), await send(who, 'text/plain')]).toEqual([
      403, 403, 200,
    ])
  users.update(kim._id, { featureSets: ['feature_sfl_share_photos'] })
  expect(await send(kim, 'image/png')).toBe(200)
})
