import { mkdtemp, rm } from 'node:fs/promises'
import { connect } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { settings } from '../settings'
import { openDatabase } from '../store/database'
import { startServer } from './server'

let server: Awaited<ReturnType<typeof startServer>>

beforeAll(async () => {
  settings.dataFolder = await mkdtemp(join(tmpdir(), 'server-'))
  openDatabase(':memory:')
  server = await startServer(0)
})
afterAll(async () => {
  await server.stop()
  await rm(settings.dataFolder, { recursive: true })
})

test.each(['/%', '/files/%', '/places/%E0%A4%A', '/images/%zz'])("the malformed path %s gets status 400 and isn't logged", async (path) => {
  const log = vi.spyOn(console, 'error')
  expect((await fetch(`http://localhost:${server.port}${path}`)).status).toBe(400)
  expect(log).not.toHaveBeenCalled()
})

test.each([
  ['https://shop.town.example', true],
  ['capacitor://localhost', true],
  ['https://localhost', true],
  ['https://town.example.evil.example', false],
  ['null', false],
])('CORS allows requests from %s: %s', async (origin, isAllowed) => {
  settings.hosts = ['shop.town.example']
  const send = (method: string, headers = {}) =>
    fetch(`http://localhost:${server.port}/graphql`, { method, headers: { origin, 'content-type': 'application/json', ...headers } })
  const preflight = await send('OPTIONS', { 'access-control-request-method': 'POST', 'access-control-request-headers': 'authorization' })
  expect([preflight.status, preflight.headers.get('access-control-allow-headers')]).toEqual(
    isAllowed ? [204, 'authorization'] : [405, null],
  )
  // Responses with an error need the headers too, or the client couldn't read the error.
  const rejected = await send('POST', { authorization: 'Bearer old' })
  expect([rejected.status, rejected.headers.get('access-control-allow-origin')]).toEqual([401, isAllowed ? origin : null])
})

test.each([
  ['declares a large request and sends nothing', '/graphql', 1_000_000, 0, 70],
  ['never finishes a large request', '/graphql', 1_000_000, 999_999, 70],
  ['declares many uploads and sends nothing', '/upload', 10_000_000, 0, 120],
])("a client that %s doesn't block others at the same IP address", async (_, path, declared, sent, count) => {
  const sockets = Array.from({ length: count }, () => connect(server.port, '127.0.0.1').on('error', () => {}))
  const text = `POST ${path} HTTP/1.1\r\nHost: localhost\r\nContent-Length: ${declared}\r\n\r\n${' '.repeat(sent)}`
  await Promise.all(sockets.map((socket) => new Promise((resolve) => socket.once('close', resolve).write(text, resolve))))
  const post = async (path: string, body: string) =>
    (await fetch(`http://127.0.0.1:${server.port}${path}`, { method: 'POST', body }).catch((error) => error)).status
  const statuses = [await post('/graphql', '{"query":"{ __typename }"}'), await post('/upload', 'x'.repeat(5_000_000))]
  for (const socket of sockets) socket.destroy()
  expect(statuses).toEqual([200, 200])
})

test('repeating a sign-up with the same idempotency key creates no second account, and needs the same password', async () => {
  const signUp = async (password: string) => {
    const input = { username: 'ada', email: 'ada@example.org', password, profile: { firstName: 'Ada' } }
    const query = 'mutation ($input: NewUserInput!) { createUser(input: $input) { _id } }'
    const headers = { 'content-type': 'application/json', 'idempotency-key': 'a-key' }
    const body = JSON.stringify({ query, variables: { input } })
    const { data } = await (await fetch(`http://localhost:${server.port}/graphql`, { method: 'POST', headers, body })).json()
    return data.createUser?._id
  }
  const account = await signUp('Kingfisher-9')
  expect(account).toBeTruthy()
  expect([await signUp('Kingfisher-9'), await signUp('Kingfisher-8')]).toEqual([account, undefined])
})
