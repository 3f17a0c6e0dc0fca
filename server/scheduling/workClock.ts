import { performance } from 'node:perf_hooks'
import { isMainThread, type Worker, workerData } from 'node:worker_threads'

/** How often the pace of the clock is updated, in ms. */
const UPDATE_INTERVAL = 500
/** With less work (in ms), the pace can't be measured. */
const MIN_SAMPLE = 10
const MIN_PACE = 0.1

/** The pace, shared by all threads. The main thread measures it, because CPU time is only known for the whole process. */
export const clock: SharedArrayBuffer = isMainThread ? new SharedArrayBuffer(Float64Array.BYTES_PER_ELEMENT) : workerData
const shared = new Float64Array(clock)
if (isMainThread) shared[0] = 1

let pace = 1
let told = 0
let since = performance.now()

/** A clock in ms that slows down while other processes use the CPU, so that query budgets also suffice on a busy machine. */
export const workTime = () => told + (performance.now() - since) * pace

/** Their work counts while they run. */
const threads = new Set<Worker>()
const workOfAll = () => [{ performance }, ...threads].reduce((sum, each) => sum + each.performance.eventLoopUtilization().active, 0)

export function trackThread(thread: Worker) {
  threads.add(thread)
  thread.once('exit', () => threads.delete(thread))
}

let active = workOfAll()
let { user, system } = process.cpuUsage()

function updatePace() {
  const wanted = workOfAll() - active
  if (wanted >= 0 && wanted < MIN_SAMPLE) return
  const used = process.cpuUsage()
  const had = (used.user + used.system - user - system) / 1000
  // At most 1, because CPU time includes other threads, such as those that compress. `wanted` is negative after a thread has exited.
  if (wanted > 0) shared[0] = Math.min(Math.max(had / wanted, MIN_PACE), 1)
  active += wanted
  ;({ user, system } = used)
}

setInterval(() => {
  told = workTime()
  since = performance.now()
  if (isMainThread) updatePace()
  pace = shared[0]!
}, UPDATE_INTERVAL).unref()
