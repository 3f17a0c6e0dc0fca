import { createServer, type RequestListener, type ServerResponse } from 'node:http'
import type { AddressInfo } from 'node:net'
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { startServer } from '../http/server'
import { settings } from '../settings'
import { openDatabase } from '../store/database'

const handleRequest = vi.fn<RequestListener>()
const service = createServer(handleRequest)
let server: Awaited<ReturnType<typeof startServer>>

beforeAll(async () => {
  openDatabase(':memory:')
  server = await startServer(0)
  await new Promise<void>((resolve) => void service.listen(0, '127.0.0.1', resolve))
  settings.translationsUrl = `http://127.0.0.1:${(service.address() as AddressInfo).port}`
})
beforeEach(() => void handleRequest.mockReset())
afterAll(async () => {
  settings.translationsUrl = undefined
  service.closeAllConnections()
  service.close()
  await server.stop()
})

async function textsOf(language: string) {
  const response = await fetch(`http://127.0.0.1:${server.port}/locales/${encodeURIComponent(language)}/common.json`)
  return { status: response.status, texts: await response.json() }
}
const respondWith = (value: unknown) => handleRequest.mockImplementation((_, response) => void response.end(JSON.stringify(value)))

test('texts are fetched from the translation service once, and the built-in texts are used where it has none', async () => {
  const global = { patent_pending: 'Patent angemeldet', odd: [1], deep: { er: 'Tiefer' }, 'constants.cards.types.image': '' }
  respondWith({ 'menu.home': 'Start', global, number: 7 })
  const [{ status, texts }] = await Promise.all([textsOf('de'), textsOf('de')])
  expect([status, handleRequest.mock.calls.map(([{ url }]) => url)]).toEqual([200, ['/?lng=de&v=3.1.77']])
  expect(texts).toMatchObject({ 'menu.home': 'Start', 'global.patent_pending': 'Patent angemeldet', 'global.deep.er': 'Tiefer' })
  expect(texts['global.constants.cards.types.image']).toBe('Image')
  expect(Object.values(texts).every((text) => typeof text === 'string')).toBe(true)
  expect(Object.keys(texts).length).toBeGreaterThan(50)
})

test.each([
  ['ar-eg', 'ar'],
  ['zh ', 'zh'],
  ['pt-BR', 'pt-BR'],
])('for "%s", the translation service is asked for "%s"', async (language, requested) => {
  respondWith({ 'menu.home': requested })
  expect((await textsOf(language)).texts['menu.home']).toBe(requested)
  expect(handleRequest.mock.calls.map(([{ url }]) => url)).toEqual([`/?lng=${requested}&v=3.1.77`])
})

test("the translation service isn't called for unknown languages", async () => {
  expect((await textsOf('../../secret')).status).toBe(200)
  expect((await textsOf('xx')).texts['global.patent_pending']).toBe('Patent pending')
  expect(handleRequest).not.toHaveBeenCalled()
})

test.each<[string, string, (response: ServerResponse) => void]>([
  ['fr', 'returns an error', (response) => response.writeHead(500).end()],
  ['it', 'returns HTML', (response) => response.end('<h1>Welcome</h1>')],
  ['es', 'returns a list', (response) => response.end('[]')],
  ['nl', 'returns too much data', (response) => response.end(`{"a":"${'x'.repeat(3_000_000)}"}`)],
  ['da', 'closes the connection', (response) => response.destroy()],
])('for "%s", English texts are returned but not cached while the service %s', async (language, _, respond) => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => undefined)
  handleRequest.mockImplementation((_, response) => respond(response))
  const { status, texts } = await textsOf(language)
  expect([status, texts['global.patent_pending'], log.mock.calls.length]).toEqual([203, 'Patent pending', 1])
  log.mockRestore()
})
