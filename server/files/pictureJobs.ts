import { type ChildProcess, spawn } from 'node:child_process'
import { currentCaller } from '../http/caller'
import { FairQueue } from '../scheduling/FairQueue'
import source from './pictureProcess.mjs?raw'

/** Milliseconds for one picture. The largest photo takes a fifth on a slow machine. */
const MAX_TIME = 15_000

// Each takes a core.
const pictureQueue = new FairQueue(2)

interface JobResult {
  type?: string
  refusal?: string
  error?: string
}

const idle = new Set<ChildProcess>()

function start(): ChildProcess {
  const worker = spawn(process.execPath, ['--input-type=module', '-e', source], {
    // From there it finds the library.
    cwd: import.meta.dirname,
    stdio: ['ignore', 'ignore', 'inherit', 'ipc'],
    env: { ...process.env, UV_THREADPOOL_SIZE: '2', NODE_OPTIONS: '' },
  })
  worker.on('exit', () => idle.delete(worker))
  worker.unref()
  worker.channel?.unref()
  return worker
}

/**
 * One picture's work, in a process that it has for itself. What takes too long, or too much memory, ends that and nothing else.
 * At one place the pictures of different owners take turns, so that nobody's hold up all others.
 */
export function runPictureJob(
  job: { kind: 'clean' | 'resize'; path: string; [more: string]: unknown },
  owner: string | null,
): Promise<JobResult> {
  const work = async () => {
    const [worker = start()] = idle
    idle.delete(worker)
    const tooLong = setTimeout(() => worker.kill('SIGKILL'), MAX_TIME)
    const done = await new Promise<JobResult>((resolve) => {
      const fail = () => resolve({ error: 'The picture ended its process.' })
      worker.once('exit', fail)
      worker.once('message', (answer: JobResult) => {
        worker.off('exit', fail)
        idle.add(worker)
        resolve(answer)
      })
      worker.send(job, (error) => error && fail())
    })
    clearTimeout(tooLong)
    return done
  }
  return pictureQueue.run(work, currentCaller(), owner ?? undefined)
}
