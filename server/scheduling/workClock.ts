import { performance } from 'node:perf_hooks'
import { isMainThread, type Worker, workerData } from 'node:worker_threads'

/** Milliseconds after which it is found out again how fast the clock runs. */
const UPDATE_INTERVAL = 500
/** Fewer tell nothing. */
const MIN_SAMPLE = 10
const MIN_PACE = 0.1

/** How fast the clock runs for all threads: what each of them had alone isn't known. The first one finds it out. */
export const clock: SharedArrayBuffer = isMainThread ? new SharedArrayBuffer(Float64Array.BYTES_PER_ELEMENT) : workerData
const shared = new Float64Array(clock)
if (isMainThread) shared[0] = 1

let pace = 1
let told = 0
let since = performance.now()

/**
 * Milliseconds on a clock that runs slower while others have the processor. What somebody asks for is measured by the work
 * that it makes: on a crowded machine every page would be too much otherwise.
 */
export const workTime = () => told + (performance.now() - since) * pace

/** They count as long as they run. */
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
  // What others do for this process, such as packing answers, must not speed up the clock. A thread that has ended takes its work along.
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
