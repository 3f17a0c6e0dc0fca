import { print } from 'graphql'
import { createClient } from 'graphql-ws'
import { AddMessage, CreateMessageThread } from 'qv-core/graphql/message/generated/mutations'
import { OnMessageUpdate, OnNewMessageOnThread } from 'qv-core/graphql/message/generated/subscriptions'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import WebSocket from 'ws'
import { createToken } from '../account/session'
import { listen } from '../api/events'
import { openDatabase } from '../store/database'
import { users } from '../store/records'
import { ask } from '../testing/api'
import { startServer } from './server'

vi.mock('../api/events', async (importOriginal) => {
  const events = await importOriginal<typeof import('../api/events')>()
  return { ...events, listen: vi.fn(events.listen) }
})

let server: Awaited<ReturnType<typeof startServer>>

beforeAll(async () => {
  openDatabase(':memory:')
  for (const name of ['anna', 'ben']) users.insert({ _id: name, type: 'normal', profile: { full_name: name }, created: 0 })
  server = await startServer(0)
})
afterAll(() => server.stop())

const connect = (token: string | undefined) =>
  createClient({
    url: `ws://localhost:${server.port}/graphql`,
    webSocketImpl: WebSocket,
    retryAttempts: 0,
    connectionParams: token ? { Authorization: `Bearer ${token}` } : {},
  })

/** The first event about Ben's conversations that a socket with this token receives. */
function firstEvent(token: string | undefined) {
  const events = connect(token).iterate({ query: print(OnNewMessageOnThread), variables: { userId: 'ben' } })
  return events.next().then(({ value }) => value)
}

test("a new message reaches its recipient's socket", async () => {
  const { createMessageThread } = await ask('anna', CreateMessageThread, { input: { participants: ['ben'] } })
  const threadId = createMessageThread!._id
  const event = firstEvent(createToken('ben'))
  await vi.waitFor(() => expect(listen).toHaveBeenCalled())
  await ask('anna', AddMessage, { input: { threadId, text: 'Hello' } })
  expect(await event).toMatchObject({ data: { newMessageOnThread: { _id: threadId, messages: { messages: [{ text: 'Hello' }] } } } })
})

test('a message arrives before all inboxes show the previous one', async () => {
  const { createMessageThread } = await ask('anna', CreateMessageThread, { input: { participants: ['ben'] } })
  const threadId = createMessageThread!._id
  vi.mocked(listen).mockClear()
  const client = connect(createToken('anna'))
  const inbox = { next: vi.fn(), error: () => undefined, complete: () => undefined }
  for (let count = 0; count < 90; count++) client.subscribe({ query: print(OnNewMessageOnThread), variables: { userId: 'anna' } }, inbox)
  const messages = client.iterate({ query: print(OnMessageUpdate), variables: { threadId } })
  await vi.waitFor(() => expect(listen).toHaveBeenCalledTimes(91))
  for (const text of ['One', 'Two']) await ask('anna', AddMessage, { input: { threadId, text } })
  for (const _text of ['One', 'Two']) await messages.next()
  expect(inbox.next.mock.calls.length).toBeLessThan(90)
  await client.dispose()
})

test.each([
  ['too many messages', 10_000, '{"type":"ping"}'],
  ['a message that is too large', 1, `{"type":"ping","payload":[${'{},'.repeat(50_000)}{}]}`],
])('a client that sends %s is disconnected without a log entry', async (_, count, message) => {
  const log = vi.spyOn(console, 'error')
  const socket = new WebSocket(`ws://localhost:${server.port}/graphql`, 'graphql-transport-ws')
  const closed = new Promise((resolve) => socket.on('close', resolve))
  socket.on('open', () => {
    for (let sent = 0; sent < count; sent++) socket.send(message)
  })
  await closed
  await new Promise((resolve) => setTimeout(resolve, 50))
  expect(log).not.toHaveBeenCalled()
})

test("subscribing to another user's messages fails, and so does connecting with an invalid token", async () => {
  expect(await firstEvent(createToken('anna'))).toMatchObject({ errors: [{ message: 'These conversations belong to somebody else.' }] })
  expect(await firstEvent(undefined)).toMatchObject({ errors: [{ message: 'Please log in first.' }] })
  await expect(firstEvent('nonsense')).rejects.toMatchObject({ code: 4403 })
})
