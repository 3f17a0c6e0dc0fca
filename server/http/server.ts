import { createServer, type IncomingMessage, type ServerResponse } from 'node:http'
import type { ExecutionResult } from 'graphql'
import { bearerToken, readSession } from '../account/session'
import { Context } from '../api/context'
import { buildApiSchema } from '../api/schema'
import { UserError } from '../errors'
import { logError } from '../log'
import { FairQueue } from '../scheduling/FairQueue'
import { hasReaders, runInReader } from '../scheduling/readerThreads'
import { settings } from '../settings'
import { HttpError, parseObject, readBody, sendJson, sendResult } from './body'
import { callerOf, currentCaller, runAsCaller } from './caller'
import { handleCors } from './cors'
import { QueryExecutor } from './execution'
import type { Handler } from './handler'
import { IdempotencyCache } from './IdempotencyCache'
import { trackRequest } from './memoryQuota'
import { routes } from './routes'
import { openSocket } from './socket'

const MAX_BODY_SIZE = 1_000_000
/**
 * Requests that run at the same time for one user, or for the visitors at one IP address. A long request takes 50 MB until it is answered.
 */
const MAX_CONCURRENT_REQUESTS = 5
/** Long enough to upload a film over a slow connection. */
const REQUEST_TIMEOUT = 60 * 60_000
/** The beginning of a URL's path, which is logged. Ids and secrets may follow it. */
const ROUTE_NAME = /^\/(api\/[a-z/]+|[a-z-]*)/

function urlOf({ url }: IncomingMessage): URL {
  try {
    const address = new URL(`http://local${url}`)
    decodeURIComponent(address.pathname)
    return address
  } catch {
    throw new HttpError(400, 'This is not a valid URL.')
  }
}

/** Serves the API, all other routes and the client. Returns the server, its port and a function to stop it. */
export async function startServer(port = settings.port) {
  const execution = new QueryExecutor(buildApiSchema())
  const idempotencyCache = new IdempotencyCache<ExecutionResult>()
  const requestSlots = new FairQueue(Number.POSITIVE_INFINITY, MAX_CONCURRENT_REQUESTS)
  /** Clients with a query that no reader could finish. While it runs in the writer, so do their other queries, to keep readers free. */
  const withSlowQuery = new Set<string>()

  async function handleGraphql(request: IncomingMessage, response: ServerResponse, context: Context) {
    if (request.method !== 'POST') throw new HttpError(405, 'The API takes POST requests.')
    const body = await readBody(request, MAX_BODY_SIZE)
    // Parsing a large request blocks the event loop too, so it waits for its turn.
    await context.waitForTurn()
    const hasDisconnected = () => request.socket.destroyed
    if (hasDisconnected()) return
    const { session } = context
    const operation = parseObject(body)
    const { variables, operationName } = operation
    const execute = () => execution.execute(operation, context)
    const query = execution.queryForReader(operation)
    if (query === undefined) {
      const key = request.headers['idempotency-key']
      context.identityProof = request.headers['identity-proof']?.toString()
      const mutate = () => idempotencyCache.run(session?.userId, key, variables, execute)
      // Mutations of visitors aren't queued: others at the same IP address would wait while one of them pays, for example.
      const result = session ? requestSlots.run(mutate, session.userId, session.userId) : mutate()
      return sendJson(request, response, await result)
    }
    const client = session?.userId ?? currentCaller()
    context.hasDisconnected = hasDisconnected
    const runQuery = async () => {
      const readerRequest = { query, variables, operationName, session, caller: currentCaller() }
      const isCancelled = () => hasDisconnected() || withSlowQuery.has(client)
      const json = hasReaders() && (await runInReader(context.quotaKey, readerRequest, isCancelled))
      if (json) return sendResult(request, response, Buffer.from(json.buffer, json.byteOffset, json.byteLength))
      if (hasReaders()) await context.waitForTurn()
      if (hasDisconnected()) return
      withSlowQuery.add(client)
      return sendJson(request, response, await execute().finally(() => withSlowQuery.delete(client)))
    }
    return requestSlots.run(runQuery, client, session?.userId)
  }

  const handle: Handler = async (request, response, url) => {
    const token = bearerToken(request.headers.authorization)
    const session = token ? readSession(token) : undefined
    // The API's only 401 response: it makes the client log out.
    if (token && !session) return sendJson(request, response, { message: 'You have been logged out. Please log in again.' }, 401)
    const context = new Context(session?.userId, session)
    trackRequest(context.quotaKey, request, response)
    if (url.pathname === '/graphql') return handleGraphql(request, response, context)
    const method = request.method === 'HEAD' ? 'GET' : request.method
    const route = routes.find((each) => each.path.test(url.pathname) && (each.method ?? 'GET') === method && (each.isAvailable?.() ?? true))
    if (!route) throw new HttpError(404, 'There is nothing at this address.')
    return route.handler(request, response, url, context)
  }

  const isSecure = settings.rootUrl.startsWith('https:')

  const server = createServer({ requestTimeout: REQUEST_TIMEOUT }, async (request, response) => {
    try {
      // From now on, browsers only use HTTPS for this host.
      if (isSecure) response.setHeader('Strict-Transport-Security', 'max-age=31536000')
      if (handleCors(request, response)) return
      await runAsCaller(callerOf(request), () => handle(request, response, urlOf(request), new Context(undefined)))
    } catch (error) {
      // The client aborted its upload: there is nobody to answer.
      if (request.destroyed && !request.complete) return
      // Drain the body, or the next request on this keep-alive connection would stall.
      request.resume()
      const isExpected = error instanceof HttpError || error instanceof UserError
      const code = error instanceof UserError ? error.extensions.code : undefined
      if (!isExpected) logError(`${request.method} ${ROUTE_NAME.exec(request.url ?? '')?.[0]}`, error)
      if (response.headersSent) response.destroy()
      else
        await sendJson(
          request,
          response,
          { message: isExpected ? error.message : 'Something went wrong.', code },
          isExpected ? error.status : 500,
        )
    }
  })
  await new Promise<void>((resolve, reject) => server.once('error', reject).listen(port, settings.host, resolve))
  const closeSocket = openSocket(server, execution)
  return {
    server,
    port: (server.address() as { port: number }).port,
    /** Waits for running requests. Subscriptions are closed, and clients reconnect to the next server. */
    async stop() {
      const closed = new Promise((resolve) => server.close(resolve))
      const timer = setInterval(() => server.closeIdleConnections(), 20)
      await Promise.all([closeSocket(), closed])
      clearInterval(timer)
    },
  }
}
