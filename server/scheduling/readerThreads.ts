import { once } from 'node:events'
import { parentPort, Worker } from 'node:worker_threads'
import type { Session } from '../account/session'
import { Context } from '../api/context'
import { buildApiSchema } from '../api/schema'
import { runAsCaller } from '../http/caller'
import { QueryExecutor } from '../http/execution'
import { logError } from '../log'
import { settings } from '../settings'
import { readSnapshot } from '../store/readSnapshot'
import { FairQueue } from './FairQueue'
import { sharedPace, trackedThreads } from './workClock'

// Reader threads run queries while the main thread, the only writer, does everything else. Each thread has its own copy of all
// module-level variables.

interface ReaderRequest {
  query: string
  variables: unknown
  operationName: unknown
  session?: Session
  caller: string
}

/** The result as JSON, or undefined if only the writer can run the query. */
type ReaderResponse = Uint8Array<ArrayBuffer> | undefined

/** How long to wait before replacing a crashed reader, and before trying again after a reader couldn't start, in ms. */
const RESTART_DELAY = 1000
const RETRY_DELAY = 60_000
/** In ms. Readers leave long queries to the writer after a fraction of a second, so a reader that takes this long hangs. */
const RESPONSE_TIMEOUT = 30_000

const running = new Set<Worker>()
const idle: Worker[] = []
/**
 * One client can use all readers but one, which is kept free for others. Visitors and new accounts at one IP address are a single client,
 * so it may be a whole class.
 */
const readerQueue = new FairQueue(settings.readers, Math.max(settings.readers - 1, 1))

/** Starts the threads one after the other, to take little time from current requests. */
export function startReaders(file: URL, count = settings.readers) {
  if (count === 0) return
  const reader = new Worker(file, { workerData: sharedPace })
  trackedThreads.add(reader)
  let hasStarted = false
  reader.once('message', () => {
    hasStarted = true
    running.add(reader)
    idle.push(reader)
    startReaders(file, count - 1)
  })
  reader.on('error', (error) => logError('Reader thread', error))
  reader.once('exit', () => {
    trackedThreads.delete(reader)
    if (idle.includes(reader)) idle.splice(idle.indexOf(reader), 1)
    running.delete(reader)
    if (hasStarted) setTimeout(startReaders, RESTART_DELAY, file, 1).unref()
    else setTimeout(startReaders, RETRY_DELAY, file, count).unref()
  })
  reader.unref()
}

/** The database driver aborts the process if a thread is terminated while it uses the database, so each thread exits by itself. */
export async function stopReaders() {
  for (const reader of trackedThreads) {
    // Otherwise another reader would take its place.
    reader.removeAllListeners()
    reader.postMessage(undefined)
    await once(reader, 'exit')
  }
}

export const hasReaders = () => running.size > 0

/** Runs a query in a reader. Returns undefined if the writer has to run it, for example because the reader crashed. */
export async function runInReader(client: string, request: ReaderRequest, isCancelled = () => false): Promise<ReaderResponse> {
  await readerQueue.acquire(client, false, request.session?.userId)
  const reader = isCancelled() ? undefined : idle.pop()
  try {
    return reader && (await sendTo(reader, request))
  } finally {
    if (reader && running.has(reader)) idle.push(reader)
    readerQueue.release(client)
  }
}

function sendTo(reader: Worker, request: ReaderRequest) {
  let timeout: NodeJS.Timeout
  return new Promise<ReaderResponse>((resolve, reject) => {
    reader.postMessage(request)
    const leaveToWriter = () => resolve(undefined)
    reader.once('exit', leaveToWriter)
    reader.once('message', (response: ReaderResponse) => {
      reader.off('exit', leaveToWriter)
      resolve(response)
    })
    timeout = setTimeout(() => {
      // The writer must not run this query: it could block that thread as well, and with it all requests.
      reject(new Error('A reader thread did not respond'))
      running.delete(reader)
      void reader.terminate()
    }, RESPONSE_TIMEOUT)
  }).finally(() => clearTimeout(timeout))
}

/** Undefined if only the writer can run the query. */
export const executeAsReader = (execution: QueryExecutor, { session, caller, ...request }: ReaderRequest): Promise<ReaderResponse> =>
  readSnapshot(() =>
    runAsCaller(caller, async () => {
      const context = new Context(session?.userId, session)
      await context.waitForTurn()
      return new TextEncoder().encode(JSON.stringify(await execution.execute(request, context)))
    }),
  )

/** The main function of a reader thread. */
export function runReader() {
  const execution = new QueryExecutor(buildApiSchema())
  const port = parentPort!
  port.on('message', async (request?: ReaderRequest) => {
    if (!request) process.exit()
    const response = await executeAsReader(execution, request).catch((error: unknown) => void logError('Reader thread', error))
    port.postMessage(response, response && [response.buffer])
  })
  port.postMessage(undefined)
}
