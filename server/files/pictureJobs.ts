import { type ChildProcess, spawn } from 'node:child_process'
import { currentCaller } from '../http/caller'
import { FairQueue } from '../scheduling/FairQueue'
import workerCode from './pictureProcess.mjs?raw'

/** Time limit for one picture, in ms. While the machine is busy, an ordinary photo can take half of it. */
const MAX_TIME = 60_000

// At most two processes run at once, since each of them keeps one core busy.
const pictureQueue = new FairQueue(2)

interface JobResult {
  type?: string
  userError?: string
  error?: string
}

const idle = new Set<ChildProcess>()

function startWorker(): ChildProcess {
  const worker = spawn(process.execPath, ['--input-type=module', '-e', workerCode], {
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
 * take turns, so that one of them can't delay the others.
 */
export function runPictureJob(
  job: { kind: 'clean' | 'resize'; path: string; [more: string]: unknown },
  owner: string | null,
): Promise<JobResult> {
  const runJob = async () => {
    const [worker = startWorker()] = idle
    idle.delete(worker)
    const timeout = setTimeout(() => worker.kill('SIGKILL'), MAX_TIME)
    const result = await new Promise<JobResult>((resolve) => {
      const fail = () => resolve({ error: 'The process ended while it read the picture.' })
      worker.once('exit', fail)
      worker.once('message', (response: JobResult) => {
        worker.off('exit', fail)
        idle.add(worker)
        resolve(response)
      })
      worker.send(job, (error) => error && fail())
    })
    clearTimeout(timeout)
    return result
  }
  return pictureQueue.run(runJob, currentCaller(), owner ?? undefined)
}
