import { GraphQLWsLink } from '@apollo/client/link/subscriptions'
import { createClient } from 'graphql-ws'
import { usageMetrics } from 'qv-core/services/metrics'
import { setConnectionState } from './reconnection'
import { socketUrl } from './serverAddress'
import { getSessionToken, onLoginChange, onLoginChangeElsewhere } from './sessionToken'
import { waitBeforeRetry } from './waitBeforeRetry'

/** Nobody looks at a hidden page, and whoever comes back to it doesn't wait. */
const maxWait = () => (document.visibilityState === 'visible' ? 5000 : 30_000)

/** The library would give these up for good, though they only say that the server or the way to it had trouble. */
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
  // A page may lie in a sleeping computer for days and still be up to date afterwards.
  retryAttempts: Number.POSITIVE_INFINITY,
  shouldRetry: () => true,
  retryWait: (retries) => waitBeforeRetry(Math.random() * Math.min(500 * 2 ** retries, maxWait())),
  // A connection can end without a word, when somebody walks out of a network for one.
  keepAlive: PING,
  on: {
    connecting(isRetry) {
      if (!isRetry) return
      usageMetrics.publishCount('websocket-reconnecting', 1)
      setConnectionState('away')
    },
    connected(opened, _payload, wasRetry) {
      socket = opened as WebSocket
      usageMetrics.publishCount(wasRetry ? 'websocket-reconnected' : 'websocket-connected', 1)
      // The subscriptions go out first, so that nothing happens unheard between them and a question.
      setTimeout(() => setConnectionState(wasRetry ? 'again' : 'first'))
    },
    ping(isReceived) {
      if (!isReceived) pongTimer = setTimeout(() => socket?.close(4408, 'No answer'), PONG_TIMEOUT)
    },
    pong: (isReceived) => isReceived && clearTimeout(pongTimer),
    closed(event) {
      const { code } = event as CloseEvent
      // This is told first, so the library reads an ordinary loss.
      if (isTemporary(code)) Object.defineProperty(event, 'code', { value: 1006 })
      clearTimeout(pongTimer)
      usageMetrics.publishCount('websocket-disconnected', 1)
    },
    error: () => usageMetrics.publishCount('websocket-error', 1),
  },
})

// The server knows a socket by the token it was opened with. Running subscriptions go on over the new one.
onLoginChange(client.terminate)
onLoginChangeElsewhere(client.terminate)

export const socketLink = new GraphQLWsLink(client)
