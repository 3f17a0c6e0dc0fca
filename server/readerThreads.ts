import { parentPort, Worker } from 'node:worker_threads'
import { buildApi } from './api'
import { Context } from './context'
import { asCaller } from './http/caller'
import { Execution } from './http/execution'
import { logError } from './log'
import type { Session } from './session'
import { settings } from './settings'
import { readAtOnce } from './store/reading'
import { Turns } from './turns'
import { clock, countWorkOf } from './workClock'

// Threads that answer questions while this process, which alone writes, goes on with everything else. What a module keeps in
// a variable, each of them has for itself.

interface Question {
  query: string
  variables: unknown
  operationName: unknown
  session?: Session
  caller: string
}

/** The answer as JSON, or nothing when only the writer can give it. */
type Answer = Uint8Array<ArrayBuffer> | undefined

/** Milliseconds until another one begins in the place of one that has ended. */
const PAUSE = 1000

const running = new Set<Worker>()
const idle: Worker[] = []
/** A whole class may be one caller: it has all of them but one, which is there for others. */
const turns = new Turns(settings.readers, Math.max(settings.readers - 1, 1))

/** Each runs the file. They begin one after the other, and take little from those who are answered meanwhile. */
export function startReaders(file: URL, count = settings.readers) {
  if (count === 0) return
  const reader = new Worker(file, { workerData: clock })
  countWorkOf(reader)
  reader.once('message', () => {
    running.add(reader)
    idle.push(reader)
    startReaders(file, count - 1)
  })
  reader.on('error', (error) => logError('A reader', error))
  reader.once('exit', () => {
    if (idle.includes(reader)) idle.splice(idle.indexOf(reader), 1)
    // One that couldn't begin would end again and again.
    if (running.delete(reader)) setTimeout(startReaders, PAUSE, file, 1).unref()
  })
  reader.unref()
}

export const hasReaders = () => running.size > 0

/** Whoever asks waits for his turn, as with the writer. One that ends on its way leaves the question to the writer. */
export async function askReader(who: string, question: Question, isGone = () => false): Promise<Answer> {
  await turns.take(who, false, question.session?.userId)
  const reader = isGone() ? undefined : idle.pop()
  try {
    return reader && (await answerOf(reader, question))
  } finally {
    if (reader && running.has(reader)) idle.push(reader)
    turns.giveBack(who)
  }
}

const answerOf = (reader: Worker, question: Question) =>
  new Promise<Answer>((resolve) => {
    reader.postMessage(question)
    const leave = () => resolve(undefined)
    reader.once('exit', leave)
    reader.once('message', (answer: Answer) => {
      reader.off('exit', leave)
      resolve(answer)
    })
  })

/** What a reader answers, or nothing where only the writer can. */
export const answerAlone = (execution: Execution, { session, caller, ...request }: Question): Promise<Answer> =>
  readAtOnce(() =>
    asCaller(caller, async () => {
      const context = new Context(session?.userId, session)
      await context.takeTurn()
      return new TextEncoder().encode(JSON.stringify(await execution.answer(request, context)))
    }),
  )

/** What runs in the thread. */
export function read() {
  const execution = new Execution(buildApi())
  const port = parentPort!
  port.on('message', async (question: Question) => {
    const answer = await answerAlone(execution, question).catch((error: unknown) => void logError('A reader', error))
    port.postMessage(answer, answer && [answer.buffer])
  })
  port.postMessage(undefined)
}
