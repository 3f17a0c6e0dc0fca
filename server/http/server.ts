import { createServer, type IncomingMessage } from 'node:http'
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
/** Requests that run at the same time for one user, or for the visitors at one IP address. A long one takes 50 MB until it is answered. */
const MAX_CONCURRENT_REQUESTS = 5
/** A film may come over a slow line. */
const REQUEST_TIMEOUT = 60 * 60_000
/** What is asked for, without the ids and secrets that follow in an address. */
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

/** Serves the API, its companions and the client; answers with the way to stop again. */
export async function startServer(port = settings.port) {
  const execution = new QueryExecutor(buildApiSchema())
  const firstAnswers = new IdempotencyCache<ExecutionResult>()
  const requestSlots = new FairQueue(Number.POSITIVE_INFINITY, MAX_CONCURRENT_REQUESTS)
  /** Users whose query took a reader thread too long. Until it is answered, their other queries keep no reader busy. */
  const withSlowQuery = new Set<string>()

  const handle: Handler = async (request, response, url) => {
    const token = bearerToken(request.headers.authorization)
    const session = token ? readSession(token) : undefined
    // The one 401 of the API: the client ends the login on it.
    if (token && !session) return sendJson(request, response, { message: 'You have been logged out. Please log in again.' }, 401)
    const context = new Context(session?.userId, session)
    trackRequest(context.quotaKey, request, response)
    if (url.pathname === '/graphql') {
      if (request.method !== 'POST') throw new HttpError(405, 'The API takes POST requests.')
      const body = await readBody(request, MAX_BODY_SIZE)
      // Even to make out what is asked may take a while.
      await context.waitForTurn()
      const isGone = () => request.socket.destroyed
      if (isGone()) return
      const question = parseObject(body)
      const { variables, operationName } = question
      const query = execution.queryIn(question)
      const answer = () => execution.execute(question, context)
      if (query === undefined) {
        const key = request.headers['idempotency-key']
        const change = () => firstAnswers.run(session?.userId, key, variables, answer)
        // Visitors share an IP address, and one of them may wait for an outside service, such as a payment.
        const result = session ? requestSlots.run(change, session.userId, session.userId) : change()
        return sendJson(request, response, await result)
      }
      const who = session?.userId ?? currentCaller()
      context.isGone = isGone
      const runQuery = async () => {
        const asked = { query, variables, operationName, session, caller: currentCaller() }
        const read = hasReaders() && (await runInReader(context.quotaKey, asked, () => isGone() || withSlowQuery.has(who)))
        if (read) return sendResult(request, response, Buffer.from(read.buffer, read.byteOffset, read.byteLength))
        if (hasReaders()) await context.waitForTurn()
        if (isGone()) return
        withSlowQuery.add(who)
        return sendJson(request, response, await answer().finally(() => withSlowQuery.delete(who)))
      }
      return requestSlots.run(runQuery, who, session?.userId)
    }
    const method = request.method === 'HEAD' ? 'GET' : request.method
    const route = routes.find((each) => each.path.test(url.pathname) && (each.method ?? 'GET') === method && (each.isAvailable?.() ?? true))
    if (!route) throw new HttpError(404, 'There is nothing at this address.')
    return route.handler(request, response, url, context)
  }

  const isSecure = settings.rootUrl.startsWith('https:')

  const server = createServer({ requestTimeout: REQUEST_TIMEOUT }, async (request, response) => {
    try {
      // Whoever was here once comes by the safe way ever after.
      if (isSecure) response.setHeader('Strict-Transport-Security', 'max-age=31536000')
      if (handleCors(request, response)) return
      await runAsCaller(callerOf(request), () => handle(request, response, urlOf(request), new Context(undefined)))
    } catch (error) {
      // Who calls a file off waits for no answer.
      if (request.destroyed && !request.complete) return
      // What hasn't been read would hold up the next request on this connection.
      request.resume()
      const known = error instanceof HttpError || error instanceof UserError
      if (!known) logError(`${request.method} ${ROUTE_NAME.exec(request.url ?? '')?.[0]}`, error)
      if (response.headersSent) response.destroy()
      else await sendJson(request, response, { message: known ? error.message : 'Something went wrong.' }, known ? error.status : 500)
    }
  })
  await new Promise<void>((resolve, reject) => server.once('error', reject).listen(port, settings.host, resolve))
  const closeSocket = openSocket(server, execution)
  return {
    server,
    port: (server.address() as { port: number }).port,
    /** What has begun is answered. Nobody comes in any more, and whoever listens is sent to look for the next server. */
    async stop() {
      const closed = new Promise((resolve) => server.close(resolve))
      const tidying = setInterval(() => server.closeIdleConnections(), 20)
      await Promise.all([closeSocket(), closed])
      clearInterval(tidying)
    },
  }
}
