import { once } from 'node:events'
import { connect } from 'node:net'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { settings } from '../settings'
import { openDatabase } from '../store/database'
import { serve } from './server'

let server: Awaited<ReturnType<typeof serve>>

beforeAll(async () => {
  openDatabase(':memory:')
  server = await serve(0)
})
afterAll(() => server.stop())

test.each(['/%', '/files/%', '/places/%E0%A4%A', '/images/%zz'])('%s is no address', async (path) => {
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
])('a page at %s may ask from there: %s', async (origin, isOurs) => {
  settings.hosts = ['shop.town.example']
  const ask = (method: string, headers = {}) =>
    fetch(`http://localhost:${server.port}/graphql`, { method, headers: { origin, 'content-type': 'application/json', ...headers } })
  const asked = await ask('OPTIONS', { 'access-control-request-method': 'POST', 'access-control-request-headers': 'authorization' })
  expect([asked.status, asked.headers.get('access-control-allow-headers')]).toEqual(isOurs ? [204, 'authorization'] : [405, null])
  // A refusal has to be readable too.
  const refused = await ask('POST', { authorization: 'Bearer old' })
  expect([refused.status, refused.headers.get('access-control-allow-origin')]).toEqual([401, isOurs ? origin : null])
})

test('who announces much and sends nothing shuts out nobody at his place', async () => {
  const head = 'POST /graphql HTTP/1.1\r\nHost: localhost\r\nContent-Length: 1000000\r\n\r\n'
  const sockets = Array.from({ length: 70 }, () => connect(server.port, '127.0.0.1'))
  for (const socket of sockets) socket.write(head)
  await Promise.all(sockets.map((socket) => once(socket, 'connect')))
  const ask = () => fetch(`http://127.0.0.1:${server.port}/graphql`, { method: 'POST', body: '{"query":"{ __typename }"}' })
  const { status } = await ask()
  for (const socket of sockets) socket.destroy()
  expect(status).toBe(200)
})

test('a visitor whose answer got lost makes no second account, and nobody else finds his', async () => {
  const make = async (password: string) => {
    const input = { username: 'ada', email: 'ada@example.org', password, profile: { firstName: 'Ada' } }
    const query = 'mutation ($input: NewUserInput!) { createUser(input: $input) { _id } }'
    const headers = { 'content-type': 'application/json', 'idempotency-key': 'a-key' }
    const body = JSON.stringify({ query, variables: { input } })
    const answer = await (await fetch(`http://localhost:${server.port}/graphql`, { method: 'POST', headers, body })).json()
    return answer.data.createUser?._id
  }
  const made = await make('Kingfisher-9')
  expect(made).toBeTruthy()
  expect([await make('Kingfisher-9'), await make('Kingfisher-8')]).toEqual([made, undefined])
})
