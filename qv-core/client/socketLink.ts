import { GraphQLWsLink } from '@apollo/client/link/subscriptions'
import { createClient } from 'graphql-ws'
import { publishCount } from 'qv-core/services/metrics'
import { pauseBetweenTries } from './pauseBetweenTries'
import { tellReconnected } from './reconnection'
import { socketUrl } from './serverAddress'
import { getSessionToken, onLoginChange, onLoginChangeElsewhere } from './sessionToken'

const MAX_WAIT = 30_000

const client = createClient({
  url: socketUrl,
  connectionParams: () => {
    const token = getSessionToken()
    return token ? { Authorization: `Bearer ${token}` } : {}
  },
  // A page may lie in a sleeping computer for days and still be up to date afterwards.
  retryAttempts: Number.POSITIVE_INFINITY,
  shouldRetry: () => true,
  retryWait: (retries) => pauseBetweenTries(Math.random() * Math.min(500 * 2 ** retries, MAX_WAIT)),
  on: {
    connecting: (isRetry) => isRetry && publishCount('websocket-reconnecting', 1),
    connected(_socket, _payload, wasRetry) {
      publishCount(wasRetry ? 'websocket-reconnected' : 'websocket-connected', 1)
      if (wasRetry) tellReconnected()
    },
    closed: () => publishCount('websocket-disconnected', 1),
    error: () => publishCount('websocket-error', 1),
  },
})

// The server knows a socket by the token it was opened with. Running subscriptions go on over the new one.
onLoginChange(client.terminate)
onLoginChangeElsewhere(client.terminate)

export const socketLink = new GraphQLWsLink(client)
