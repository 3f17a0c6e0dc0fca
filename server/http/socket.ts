import type { Server } from 'node:http'
import { type DocumentNode, GraphQLError, getOperationAST, subscribe } from 'graphql'
import { useServer as serveSubscriptions } from 'graphql-ws/use/ws'
import { WebSocketServer } from 'ws'
import { Context } from '../context'
import { bearerToken, readSession } from '../session'
import { type Execution, readable } from './execution'

/** Subscriptions over a socket that knows who listens: the login token comes with its first message. */
export function openSocket(server: Server, execution: Execution) {
  const sockets = new WebSocketServer({ server, path: '/graphql', maxPayload: 200_000 })
  const running = serveSubscriptions<Record<string, unknown>, { context?: Context }>(
    {
      subscribe,
      onConnect({ connectionParams, extra }) {
        const token = bearerToken(connectionParams?.Authorization)
        const session = token ? readSession(token) : undefined
        if (token && !session) return false
        extra.context = new Context(session?.userId, session)
        return true
      },
      onSubscribe({ extra }, _id, payload) {
        const document = execution.read(String(payload.query))
        if (Array.isArray(document)) return document
        if (getOperationAST(document as DocumentNode, payload.operationName)?.operation !== 'subscription')
          return [new GraphQLError('Only subscriptions go over the socket.')]
        return {
          schema: execution.schema,
          document: document as DocumentNode,
          variableValues: payload.variables,
          operationName: payload.operationName,
          contextValue: extra.context,
        }
      },
      onNext: (_socket, _id, _payload, asked, result) => readable(result, asked),
    },
    sockets,
  )
  return () => running.dispose()
}
