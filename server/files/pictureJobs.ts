import { type ChildProcess, spawn } from 'node:child_process'
import { Turns } from '../turns'
import source from './pictureProcess.mjs?raw'

/** Milliseconds for one picture. The largest photo takes a fifth on a slow machine. */
const LONGEST = 15_000

// Each takes a core.
const turns = new Turns(2)

interface Done {
  type?: string
  refusal?: string
  error?: string
}

let worker: ChildProcess | undefined
let last = 0
const waiting = new Map<number, (done: Done) => void>()

function start(): ChildProcess {
  const child = spawn(process.execPath, ['--input-type=module', '-e', source], {
    stdio: ['ignore', 'ignore', 'inherit', 'ipc'],
    env: { ...process.env, UV_THREADPOOL_SIZE: '2', NODE_OPTIONS: '' },
  })
  child.on('message', (done: Done & { id: number }) => waiting.get(done.id)?.(done))
  child.on('exit', () => {
    if (worker === child) worker = undefined
    for (const tell of waiting.values()) tell({ error: 'The picture ended its process.' })
  })
  child.unref()
  child.channel?.unref()
  return child
}

/** One picture's work, elsewhere. What takes too long, or too much memory, ends that process and nothing else. */
export const pictureJob = (job: { kind: 'clean' | 'resize'; path: string; [more: string]: unknown }): Promise<Done> =>
  turns.run(async () => {
    worker ??= start()
    const child = worker
    const id = ++last
    const tooLong = setTimeout(() => child.kill('SIGKILL'), LONGEST)
    try {
      return await new Promise<Done>((tell) => {
        waiting.set(id, tell)
        child.send({ id, ...job })
      })
    } finally {
      clearTimeout(tooLong)
      waiting.delete(id)
    }
  })
