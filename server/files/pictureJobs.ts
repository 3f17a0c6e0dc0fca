import { type ChildProcess, spawn } from 'node:child_process'
import { currentCaller } from '../http/caller'
import { FairQueue } from '../scheduling/FairQueue'
import source from './pictureProcess.mjs?raw'

/** In ms for one picture. The largest photo takes a fifth of it on a slow machine. */
const MAX_TIME = 15_000

// Each process keeps one core busy.
const pictureQueue = new FairQueue(2)

interface JobResult {
  type?: string
  refusal?: string
  error?: string
}

const idle = new Set<ChildProcess>()

function start(): ChildProcess {
  const worker = spawn(process.execPath, ['--input-type=module', '-e', source], {
    // The process finds the image library from here.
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
 * Processes a picture in a separate process. If it takes too much time or memory, only that process ends. Owners who share an IP address
 * take turns, so that nobody holds up the others.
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
