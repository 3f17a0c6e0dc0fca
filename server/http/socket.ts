import type { Server } from 'node:http'
import { type DocumentNode, GraphQLError, getOperationAST, subscribe } from 'graphql'
import { useServer as serveSubscriptions } from 'graphql-ws/use/ws'
import { type WebSocket, WebSocketServer } from 'ws'
import { bearerToken, readSession } from '../account/session'
import { Context } from '../api/context'
import { backgroundQueue } from '../scheduling/FairQueue'
import { callerOf } from './caller'
import { type QueryExecutor, withoutInternals } from './execution'
import { ConnectionMemory } from './memoryQuota'

/** A page has no more than ten. */
const MAX_SUBSCRIPTIONS = 100
/** Bytes that a socket and a subscription take. */
const SOCKET_OVERHEAD = 30_000
const SUBSCRIPTION_OVERHEAD = 10_000
/** Whoever doesn't take what he is told is let go; when he comes back he asks for what he has missed. */
const MAX_UNREAD_BYTES = 1_000_000
/** What a page says in a minute is a tenth of it, however quickly somebody goes through the town. Long words count more. */
const MAX_MESSAGES = 3000
const LONG_MESSAGE = 2000
/** Letters of what is said at once, and the records and lists in it, which take long to make out. The longest question of a page has a third. */
const MAX_MESSAGE_SIZE = 50_000
const MAX_MESSAGE_PARTS = 1000
const MINUTE = 60_000

interface Connection {
  context: Context
  /** For what he asks himself: he waits for his turn as with any other question. */
  queryContext: Context
  memory: ConnectionMemory
  /** What each subscription takes, by its id. */
  subscriptions: Map<string, number>
}

function endSubscription({ memory, subscriptions }: Connection, id: string) {
  memory.add(-(subscriptions.get(id) ?? 0))
  subscriptions.delete(id)
}

/** Each word is answered before anybody else's question: whoever talks without end is let go, or says what no page says. */
function limitMessages(socket: WebSocket) {
  let said = 0
  const minutes = setInterval(() => {
    said = 0
  }, MINUTE)
  socket.once('close', () => clearInterval(minutes))
  const emit = socket.emit.bind(socket)
  socket.emit = (event: string, ...told: unknown[]) => {
    const isSaid = ['message', 'ping', 'pong'].includes(event)
    const words = isSaid ? String(told[0]) : ''
    if (isSaid) said += 1 + words.length / LONG_MESSAGE
    const isTooMuch = isSaid && (said > MAX_MESSAGES || words.split(/[{[:,]/, MAX_MESSAGE_PARTS).length === MAX_MESSAGE_PARTS)
    // The library would tell the log of everybody's mistakes.
    if (!isTooMuch && event !== 'error') return emit(event, ...told)
    socket.terminate()
    return true
  }
  // That somebody has left before his answer came is nothing for the log.
  const send = socket.send.bind(socket)
  socket.send = (data: string, done?: unknown) => send(data, () => done instanceof Function && done())
}

/** Subscriptions over a socket that knows who listens: the login token comes with its first message. */
export function openSocket(server: Server, execution: QueryExecutor) {
  const sockets = new WebSocketServer({ server, path: '/graphql', maxPayload: MAX_MESSAGE_SIZE })
  sockets.on('connection', limitMessages)
  const running = serveSubscriptions<Record<string, unknown>, { listener?: Connection }>(
    {
      subscribe,
      onConnect({ connectionParams, extra }) {
        const caller = callerOf(extra.request)
        const token = bearerToken(connectionParams?.Authorization)
        const session = token ? readSession(token) : undefined
        if (token && !session) return false
        const queryContext = new Context(session?.userId, session, caller)
        const memory = new ConnectionMemory(queryContext.quotaKey, () => extra.socket.terminate())
        extra.listener = {
          context: new Context(session?.userId, session, caller, backgroundQueue),
          queryContext,
          memory,
          subscriptions: new Map(),
        }
        memory.add(SOCKET_OVERHEAD)
        return true
      },
      async onSubscribe({ extra }, id, payload) {
        const { context, queryContext, memory, subscriptions } = extra.listener!
        if (subscriptions.size === MAX_SUBSCRIPTIONS) {
          extra.socket.terminate()
          return [new GraphQLError('There are too many subscriptions.')]
        }
        // While he waits it counts as well, or thousands would wait.
        const bytes = SUBSCRIPTION_OVERHEAD + JSON.stringify(payload).length
        subscriptions.set(id, bytes)
        memory.add(bytes)
        await queryContext.waitForTurn()
        const document = execution.readDocument(String(payload.query))
        const isSubscription =
          !Array.isArray(document) && getOperationAST(document as DocumentNode, payload.operationName)?.operation === 'subscription'
        if (!isSubscription) {
          endSubscription(extra.listener!, id)
          return Array.isArray(document) ? document : [new GraphQLError('Only subscriptions can use the WebSocket.')]
        }
        return {
          schema: execution.schema,
          document: document as DocumentNode,
          variableValues: payload.variables,
          operationName: payload.operationName,
          contextValue: context,
        }
      },
      onNext({ extra }, _id, _payload, asked, result) {
        if (extra.socket.bufferedAmount > MAX_UNREAD_BYTES) extra.socket.terminate()
        const told = { ...withoutInternals(result, asked) }
        // The result itself stays in memory until the next one, for each of all who listen.
        result.data = undefined
        return told
      },
      onComplete({ extra }, id) {
        endSubscription(extra.listener!, id)
      },
      onClose({ extra: { listener } }) {
        listener?.memory.release()
      },
    },
    sockets,
  )
  return () => running.dispose()
}
