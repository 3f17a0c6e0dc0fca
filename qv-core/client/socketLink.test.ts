// @vitest-environment happy-dom
import type { AddressInfo } from 'node:net'
import { ApolloClient, gql, InMemoryCache } from '@apollo/client'
import { afterAll, expect, it, vi } from 'vitest'
import WebSocket, { WebSocketServer } from 'ws'
import { removeSessionToken, setSessionToken } from './sessionToken'

const server = new WebSocketServer({ port: 0, host: '127.0.0.1', handleProtocols: () => 'graphql-transport-ws' })
afterAll(() => server.close())
vi.stubGlobal('WebSocket', WebSocket)
vi.mock('./serverUrl', () => ({ socketUrl: () => `ws://127.0.0.1:${(server.address() as AddressInfo).port}` }))

// Sends every subscription the token with which its socket was opened.
server.on('connection', (socket) => {
  let listener: unknown
  socket.on('message', (data) => {
    const { type, id, payload } = JSON.parse(String(data))
    if (type === 'connection_init') {
      listener = payload.Authorization ?? 'nobody'
      socket.send('{"type":"connection_ack"}')
    }
    if (type === 'subscribe') socket.send(JSON.stringify({ id, type: 'next', payload: { data: { listener } } }))
  })
})

it('subscriptions use the current session token, and reconnect when it changes or the connection breaks', async () => {
  const { subscriptionLink } = await import('./subscriptionLink')
  const client = new ApolloClient({ cache: new InMemoryCache(), link: subscriptionLink })
  const received: unknown[] = []
  const expectReceived = (...expected: string[]) => vi.waitFor(() => expect(received).toEqual(expected))

  setSessionToken('ada')
  const subscription = client
    .subscribe({ query: gql`subscription { listener }` })
    .subscribe(({ data }) => received.push((data as { listener: string }).listener))
  await expectReceived('Bearer ada')
  setSessionToken('ben')
  await expectReceived('Bearer ada', 'Bearer ben')
  for (const socket of server.clients) socket.terminate()
  await expectReceived('Bearer ada', 'Bearer ben', 'Bearer ben')
  for (const socket of server.clients) socket.close(1011, 'Internal error')
  await expectReceived('Bearer ada', 'Bearer ben', 'Bearer ben', 'Bearer ben')
  removeSessionToken()
  await expectReceived('Bearer ada', 'Bearer ben', 'Bearer ben', 'Bearer ben', 'nobody')
  subscription.unsubscribe()
})
