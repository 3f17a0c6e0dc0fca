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
import { clock, trackThread } from './workClock'

// Reader threads answer queries while the main thread, the only writer, does everything else. Each thread has its own copy of all
// module-level variables.

interface ReaderRequest {
  query: string
  variables: unknown
  operationName: unknown
  session?: Session
  caller: string
}

/** The result as JSON, or undefined if only the writer can answer the query. */
type ReaderResponse = Uint8Array<ArrayBuffer> | undefined

/** Delay before a crashed reader is replaced, in ms. */
const RESTART_DELAY = 1000

const running = new Set<Worker>()
const idle: Worker[] = []
/** A whole class may share one IP address. One reader is kept free for others. */
const readerQueue = new FairQueue(settings.readers, Math.max(settings.readers - 1, 1))

/** Starts the threads one after the other, to take little time from current requests. */
export function startReaders(file: URL, count = settings.readers) {
  if (count === 0) return
  const reader = new Worker(file, { workerData: clock })
  trackThread(reader)
  reader.once('message', () => {
    running.add(reader)
    idle.push(reader)
    startReaders(file, count - 1)
  })
  reader.on('error', (error) => logError('Reader thread', error))
  reader.once('exit', () => {
    if (idle.includes(reader)) idle.splice(idle.indexOf(reader), 1)
    // A reader that couldn't start would fail again and again.
    if (running.delete(reader)) setTimeout(startReaders, RESTART_DELAY, file, 1).unref()
  })
  reader.unref()
}

export const hasReaders = () => running.size > 0

/** Runs a query in a reader, or returns undefined if the writer has to: no reader is running, or it crashed. */
export async function runInReader(who: string, question: ReaderRequest, isGone = () => false): Promise<ReaderResponse> {
  await readerQueue.acquire(who, false, question.session?.userId)
  const reader = isGone() ? undefined : idle.pop()
  try {
    return reader && (await responseOf(reader, question))
  } finally {
    if (reader && running.has(reader)) idle.push(reader)
    readerQueue.release(who)
  }
}

const responseOf = (reader: Worker, question: ReaderRequest) =>
  new Promise<ReaderResponse>((resolve) => {
    reader.postMessage(question)
    const leave = () => resolve(undefined)
    reader.once('exit', leave)
    reader.once('message', (answer: ReaderResponse) => {
      reader.off('exit', leave)
      resolve(answer)
    })
  })

/** Undefined if only the writer can answer the query. */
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
  port.on('message', async (question: ReaderRequest) => {
    const answer = await executeAsReader(execution, question).catch((error: unknown) => void logError('Reader thread', error))
    port.postMessage(answer, answer && [answer.buffer])
  })
  port.postMessage(undefined)
}
