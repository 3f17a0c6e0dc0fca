import type { Server } from 'node:http'
import { type DocumentNode, GraphQLError, getOperationAST, subscribe } from 'graphql'
import { useServer as serveSubscriptions } from 'graphql-ws/use/ws'
import { type WebSocket, WebSocketServer } from 'ws'
import { Context } from '../context'
import { bearerToken, readSession } from '../session'
import { background } from '../turns'
import { callerOf } from './caller'
import { type Execution, readable } from './execution'
import { Load } from './held'

/** A page has no more than ten. */
const MOST_SUBSCRIPTIONS = 100
/** Bytes that a socket and a subscription take. */
const SOCKET = 30_000
const SUBSCRIPTION = 10_000
/** Whoever doesn't take what he is told is let go; when he comes back he asks for what he has missed. */
const MOST_UNREAD = 1_000_000
/** What a page says in a minute is a tenth of it, however quickly somebody goes through the town. Long words count more. */
const MOST_SAID = 3000
const LONG = 2000
/** Letters of what is said at once, and the records and lists in it, which take long to make out. The longest question of a page has a third. */
const LONGEST = 50_000
const MOST_PARTS = 1000
const MINUTE = 60_000

interface Listener {
  context: Context
  /** For what he asks himself: he waits for his turn as with any other question. */
  asking: Context
  load: Load
  /** What each subscription takes, by its id. */
  subscriptions: Map<string, number>
}

function forget({ load, subscriptions }: Listener, id: string) {
  load.add(-(subscriptions.get(id) ?? 0))
  subscriptions.delete(id)
}

/** Each word is answered before anybody else's question: whoever talks without end is let go, or says what no page says. */
function limitTalk(socket: WebSocket) {
  let said = 0
  const minutes = setInterval(() => {
    said = 0
  }, MINUTE)
  socket.once('close', () => clearInterval(minutes))
  const emit = socket.emit.bind(socket)
  socket.emit = (event: string, ...told: unknown[]) => {
    const isSaid = ['message', 'ping', 'pong'].includes(event)
    const words = isSaid ? String(told[0]) : ''
    if (isSaid) said += 1 + words.length / LONG
    const isTooMuch = isSaid && (said > MOST_SAID || words.split(/[{[:,]/, MOST_PARTS).length === MOST_PARTS)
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
export function openSocket(server: Server, execution: Execution) {
  const sockets = new WebSocketServer({ server, path: '/graphql', maxPayload: LONGEST })
  sockets.on('connection', limitTalk)
  const running = serveSubscriptions<Record<string, unknown>, { listener?: Listener }>(
    {
      subscribe,
      onConnect({ connectionParams, extra }) {
        const caller = callerOf(extra.request)
        const token = bearerToken(connectionParams?.Authorization)
        const session = token ? readSession(token) : undefined
        if (token && !session) return false
        const asking = new Context(session?.userId, session, caller)
        const load = new Load(asking.who, () => extra.socket.terminate())
        extra.listener = { context: new Context(session?.userId, session, caller, background), asking, load, subscriptions: new Map() }
        load.add(SOCKET)
        return true
      },
      async onSubscribe({ extra }, id, payload) {
        const { context, asking, load, subscriptions } = extra.listener!
        if (subscriptions.size === MOST_SUBSCRIPTIONS) {
          extra.socket.terminate()
          return [new GraphQLError('These are too many subscriptions.')]
        }
        // While he waits it counts as well, or thousands would wait.
        const bytes = SUBSCRIPTION + JSON.stringify(payload).length
        subscriptions.set(id, bytes)
        load.add(bytes)
        await asking.takeTurn()
        const document = execution.read(String(payload.query))
        const isSubscription =
          !Array.isArray(document) && getOperationAST(document as DocumentNode, payload.operationName)?.operation === 'subscription'
        if (!isSubscription) {
          forget(extra.listener!, id)
          return Array.isArray(document) ? document : [new GraphQLError('Only subscriptions go over the socket.')]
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
        if (extra.socket.bufferedAmount > MOST_UNREAD) extra.socket.terminate()
        const told = { ...readable(result, asked) }
        // The result itself stays in memory until the next one, for each of all who listen.
        result.data = undefined
        return told
      },
      onComplete({ extra }, id) {
        forget(extra.listener!, id)
      },
      onClose({ extra: { listener } }) {
        listener?.load.end()
      },
    },
    sockets,
  )
  return () => running.dispose()
}
