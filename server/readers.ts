import { once } from 'node:events'
import { parentPort, Worker } from 'node:worker_threads'
import { buildApi } from './api'
import { Context } from './context'
import { asCaller } from './http/caller'
import { Execution } from './http/execution'
import { logError } from './log'
import type { Session } from './session'
import { settings } from './settings'
import { readNow, stopReading } from './store/reading'
import { neededWriter } from './store/writer'
import { Turns } from './turns'

// Threads that answer questions while this process, which alone writes, goes on with everything else.

interface Question {
  query: string
  variables: unknown
  operationName: unknown
  session?: Session
  caller: string
}

/** The answer as JSON, or nothing when only the writer can give it. */
type Answer = Uint8Array<ArrayBuffer> | undefined

const idle: Worker[] = []
const turns = new Turns(settings.readers)

function begin() {
  const reader = new Worker(new URL(import.meta.url))
  reader.once('message', () => idle.push(reader))
  reader.on('error', (error) => logError('A reader', error))
  reader.once('exit', () => {
    if (idle.includes(reader)) idle.splice(idle.indexOf(reader), 1)
    setTimeout(begin, 1000)
  })
  reader.unref()
}

export function startReaders() {
  for (let each = 0; each < settings.readers; each++) begin()
}

/** Whoever asks waits for his turn, as with the writer. One that ends on its way leaves the question to the writer. */
export async function askReader(who: string, question: Question): Promise<Answer> {
  if (idle.length === 0 && turns.isFree) return undefined
  await turns.take(who, false, question.session?.userId)
  const reader = idle.pop()
  try {
    if (!reader) return undefined
    reader.postMessage(question)
    const ended = new AbortController()
    const [answer] = await Promise.race([
      once(reader, 'message', { signal: ended.signal }),
      once(reader, 'exit', { signal: ended.signal }).then(() => []),
    ]).finally(() => ended.abort())
    if (reader.threadId > 0) idle.push(reader)
    return answer as Answer
  } catch {
    return undefined
  } finally {
    turns.giveBack(who)
  }
}

/** What runs in the thread. */
export function read() {
  const execution = new Execution(buildApi())
  const port = parentPort!
  port.on('message', async ({ session, caller, ...request }: Question) => {
    let answer: Answer
    try {
      readNow()
      const result = await asCaller(caller, async () => {
        const context = new Context(session?.userId, session)
        await context.takeTurn()
        return execution.answer(request, context)
      })
      if (!neededWriter()) answer = new TextEncoder().encode(JSON.stringify(result))
    } catch (error) {
      logError('A reader', error)
    } finally {
      stopReading()
    }
    port.postMessage(answer, answer ? [answer.buffer] : [])
  })
  port.postMessage(undefined)
}
