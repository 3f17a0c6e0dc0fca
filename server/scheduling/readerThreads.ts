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

// Threads that answer questions while this process, which alone writes, goes on with everything else. What a module keeps in
// a variable, each of them has for itself.

interface ReaderRequest {
  query: string
  variables: unknown
  operationName: unknown
  session?: Session
  caller: string
}

/** The answer as JSON, or nothing when only the writer can give it. */
type ReaderResponse = Uint8Array<ArrayBuffer> | undefined

/** Milliseconds until another one begins in the place of one that has ended. */
const RESTART_DELAY = 1000

const running = new Set<Worker>()
const idle: Worker[] = []
/** A whole class may be one caller: it has all of them but one, which is there for others. */
const readerQueue = new FairQueue(settings.readers, Math.max(settings.readers - 1, 1))

/** Each runs the file. They begin one after the other, and take little from those who are answered meanwhile. */
export function startReaders(file: URL, count = settings.readers) {
  if (count === 0) return
  const reader = new Worker(file, { workerData: clock })
  trackThread(reader)
  reader.once('message', () => {
    running.add(reader)
    idle.push(reader)
    startReaders(file, count - 1)
  })
  reader.on('error', (error) => logError('A reader', error))
  reader.once('exit', () => {
    if (idle.includes(reader)) idle.splice(idle.indexOf(reader), 1)
    // One that couldn't begin would end again and again.
    if (running.delete(reader)) setTimeout(startReaders, RESTART_DELAY, file, 1).unref()
  })
  reader.unref()
}

export const hasReaders = () => running.size > 0

/** Whoever asks waits for his turn, as with the writer. One that ends on its way leaves the question to the writer. */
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

/** What a reader answers, or nothing where only the writer can. */
export const executeAsReader = (execution: QueryExecutor, { session, caller, ...request }: ReaderRequest): Promise<ReaderResponse> =>
  readSnapshot(() =>
    runAsCaller(caller, async () => {
      const context = new Context(session?.userId, session)
      await context.waitForTurn()
      return new TextEncoder().encode(JSON.stringify(await execution.execute(request, context)))
    }),
  )

/** What runs in the thread. */
export function runReader() {
  const execution = new QueryExecutor(buildApiSchema())
  const port = parentPort!
  port.on('message', async (question: ReaderRequest) => {
    const answer = await executeAsReader(execution, question).catch((error: unknown) => void logError('A reader', error))
    port.postMessage(answer, answer && [answer.buffer])
  })
  port.postMessage(undefined)
}
