import { GraphQLWsLink } from '@apollo/client/link/subscriptions'
import { createClient } from 'graphql-ws'
import { usageMetrics } from 'qv-core/services/metrics'
import { setConnectionState } from './reconnection'
import { socketUrl } from './serverUrl'
import { getSessionToken, onLoginChange, onLoginChangeElsewhere } from './sessionToken'
import { waitBeforeRetry } from './waitBeforeRetry'

/** Longest retry delay, in ms. Hidden pages can wait: `waitBeforeRetry` ends early when the user returns. */
const maxWait = () => (document.visibilityState === 'visible' ? 5000 : 30_000)

/** graphql-ws treats these close codes as fatal, although they only mean that the server or the network had a problem. */
const isTemporary = (code: number) => (code > 1000 && code < 2000) || code === 4500

const PING = 15_000
const PONG_TIMEOUT = 5000
let socket: WebSocket | undefined
let pongTimer: ReturnType<typeof setTimeout>

const client = createClient({
  url: socketUrl,
  connectionParams: () => {
    const token = getSessionToken()
    return token ? { Authorization: `Bearer ${token}` } : {}
  },
  // A page may sleep for days with its computer and has to reconnect afterwards.
  retryAttempts: Number.POSITIVE_INFINITY,
  shouldRetry: () => true,
  retryWait: (retries) => waitBeforeRetry(Math.random() * Math.min(500 * 2 ** retries, maxWait())),
  // A connection can be lost without a close event, for example when the device leaves a network.
  keepAlive: PING,
  on: {
    connecting(isRetry) {
      if (!isRetry) return
      usageMetrics.publishCount('websocket-reconnecting', 1)
      setConnectionState('lost')
    },
    connected(opened, _payload, wasRetry) {
      socket = opened as WebSocket
      usageMetrics.publishCount(wasRetry ? 'websocket-reconnected' : 'websocket-connected', 1)
      // Let the subscriptions be sent first, so that no event is missed between them and the queries that catch up.
      setTimeout(() => setConnectionState(wasRetry ? 'reconnected' : 'connected'))
    },
    ping(isReceived) {
      if (!isReceived) pongTimer = setTimeout(() => socket?.close(4408, 'No answer'), PONG_TIMEOUT)
    },
    pong: (isReceived) => isReceived && clearTimeout(pongTimer),
    closed(event) {
      const { code } = event as CloseEvent
      // This handler runs before the library's own, which then sees an ordinary connection loss. Run the test of this file after every
      // update of `graphql-ws`.
      if (isTemporary(code)) Object.defineProperty(event, 'code', { value: 1006 })
      clearTimeout(pongTimer)
      usageMetrics.publishCount('websocket-disconnected', 1)
    },
    error: () => usageMetrics.publishCount('websocket-error', 1),
  },
})

// The server identifies the user by the token with which the socket was opened. Running subscriptions continue on the new socket.
onLoginChange(client.terminate)
onLoginChangeElsewhere(client.terminate)

export const socketLink = new GraphQLWsLink(client)
