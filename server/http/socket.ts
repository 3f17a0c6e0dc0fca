import type { Server } from 'node:http'
import { type DocumentNode, GraphQLError, getOperationAST, Kind, subscribe } from 'graphql'
import { useServer as serveSubscriptions } from 'graphql-ws/use/ws'
import { type WebSocket, WebSocketServer } from 'ws'
import { bearerToken, readSession } from '../account/session'
import { Context } from '../api/context'
import { backgroundQueue, messageQueue } from '../scheduling/FairQueue'
import { callerOf } from './caller'
import { type QueryExecutor, withoutInternals } from './execution'
import { ConnectionMemory } from './memoryQuota'

/** A page of the client needs ten at most. */
const MAX_SUBSCRIPTIONS = 100
/** Estimated memory in bytes. */
const SOCKET_OVERHEAD = 30_000
const SUBSCRIPTION_OVERHEAD = 10_000
/** A client that doesn't read its events is disconnected. After reconnecting, it fetches what it missed. */
const MAX_UNREAD_BYTES = 1_000_000
/** Messages per minute. The client sends a tenth of this at most. Long messages count more than once, by their length. */
const MAX_MESSAGES = 3000
const LONG_MESSAGE = 2000
/** Limits for one message: its characters, and its values, which take long to parse. The client's longest subscription needs a third. */
const MAX_MESSAGE_SIZE = 50_000
const MAX_MESSAGE_PARTS = 1000
const MINUTE = 60_000

interface Connection {
  context: Context
  /** Used for messages in open conversations. */
  messageContext: Context
  /** Used while a subscription starts, which waits in the same queue as other requests. */
  queryContext: Context
  memory: ConnectionMemory
  /** Memory that each subscription takes, by its id. */
  subscriptions: Map<string, number>
}

function endSubscription({ memory, subscriptions }: Connection, id: string) {
  memory.add(-(subscriptions.get(id) ?? 0))
  subscriptions.delete(id)
}

/**
 * Disconnects clients that send too many or too complex messages: these are parsed immediately, before any other request. This replaces
 * methods of the `ws` library: run `npm test server/http/socket` after every update of it.
 */
function limitMessages(socket: WebSocket) {
  let messages = 0
  const timer = setInterval(() => {
    messages = 0
  }, MINUTE)
  socket.once('close', () => clearInterval(timer))
  const emit = socket.emit.bind(socket)
  socket.emit = (event: string, ...data: unknown[]) => {
    const isMessage = ['message', 'ping', 'pong'].includes(event)
    const text = isMessage ? String(data[0]) : ''
    if (isMessage) messages += 1 + text.length / LONG_MESSAGE
    const isTooMuch = isMessage && (messages > MAX_MESSAGES || text.split(/[{[:,]/, MAX_MESSAGE_PARTS).length === MAX_MESSAGE_PARTS)
    // Errors of the client aren't passed on, because the library would log each of them.
    if (!isTooMuch && event !== 'error') return emit(event, ...data)
    socket.terminate()
    return true
  }
  // Ignore errors when the client disconnects before the response was sent.
  const send = socket.send.bind(socket)
  socket.send = (data: string, done?: unknown) => send(data, () => done instanceof Function && done())
}

/** Serves GraphQL subscriptions over WebSocket. The first message of a connection contains the login token. */
export function openSocket(server: Server, execution: QueryExecutor) {
  const sockets = new WebSocketServer({ server, path: '/graphql', maxPayload: MAX_MESSAGE_SIZE })
  sockets.on('connection', limitMessages)
  const running = serveSubscriptions<Record<string, unknown>, { connection?: Connection }>(
    {
      subscribe,
      onConnect({ connectionParams, extra }) {
        const caller = callerOf(extra.request)
        const token = bearerToken(connectionParams?.Authorization)
        const session = token ? readSession(token) : undefined
        if (token && !session) return false
        const queryContext = new Context(session?.userId, session, caller)
        const memory = new ConnectionMemory(queryContext.quotaKey, () => extra.socket.terminate())
        extra.connection = {
          context: new Context(session?.userId, session, caller, backgroundQueue),
          messageContext: new Context(session?.userId, session, caller, messageQueue),
          queryContext,
          memory,
          subscriptions: new Map(),
        }
        memory.add(SOCKET_OVERHEAD)
        return true
      },
      async onSubscribe({ extra }, id, payload) {
        const { context, messageContext, queryContext, memory, subscriptions } = extra.connection!
        if (subscriptions.size === MAX_SUBSCRIPTIONS) {
          extra.socket.terminate()
          return [new GraphQLError('There are too many subscriptions.')]
        }
        // Waiting subscriptions count too, or a client could queue thousands.
        const bytes = SUBSCRIPTION_OVERHEAD + JSON.stringify(payload).length
        subscriptions.set(id, bytes)
        memory.add(bytes)
        await queryContext.waitForTurn()
        const document = execution.readDocument(String(payload.query))
        const operation = Array.isArray(document) ? undefined : getOperationAST(document as DocumentNode, payload.operationName)
        if (operation?.operation !== 'subscription') {
          endSubscription(extra.connection!, id)
          return Array.isArray(document) ? document : [new GraphQLError('Only subscriptions can use the WebSocket.')]
        }
        const [field] = operation.selectionSet.selections
        const isForMessages = field?.kind === Kind.FIELD && field.name.value === 'messageUpdate'
        return {
          schema: execution.schema,
          document: document as DocumentNode,
          variableValues: payload.variables,
          operationName: payload.operationName,
          contextValue: isForMessages ? messageContext : context,
        }
      },
      onNext({ extra }, _id, _payload, executionArgs, result) {
        if (extra.socket.bufferedAmount > MAX_UNREAD_BYTES) extra.socket.terminate()
        const response = { ...withoutInternals(result, executionArgs) }
        // The library keeps the last result of each subscription, so free its data.
        result.data = undefined
        return response
      },
      onComplete({ extra }, id) {
        endSubscription(extra.connection!, id)
      },
      onClose({ extra: { connection } }) {
        connection?.memory.release()
        connection?.queryContext.abandon()
      },
    },
    sockets,
  )
  return () => running.dispose()
}
