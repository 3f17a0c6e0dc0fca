import { performance } from 'node:perf_hooks'
import { isMainThread, type Worker, workerData } from 'node:worker_threads'

// Query budgets are in ms of work, so that they also suffice while other processes use the CPU. Reading the CPU time for each field would
// take too long. Instead, the main thread regularly measures the pace: the CPU time of our threads, divided by the time for which they were
// busy. It is below 1 while they have to wait for a CPU. `workTime` advances at this pace.

/** How often the pace is measured, in ms. */
const UPDATE_INTERVAL = 500
/** How busy the threads must have been since the last measurement, in ms. A shorter sample would be inaccurate. */
const MIN_SAMPLE = 10
const MIN_PACE = 0.1

/** The pace, shared by all threads. Only the main thread writes it, because CPU time is known for the whole process only. */
export const sharedPace: SharedArrayBuffer = isMainThread ? new SharedArrayBuffer(Float64Array.BYTES_PER_ELEMENT) : workerData
const paceCell = new Float64Array(sharedPace)
if (isMainThread) paceCell[0] = 1

let pace = 1
let timeAtUpdate = 0
let updatedAt = performance.now()

/** The current time in ms, on a clock that runs slower while other processes use the CPU. */
export const workTime = () => timeAtUpdate + (performance.now() - updatedAt) * pace

/** The reader threads, including those that are still starting. */
export const trackedThreads = new Set<Worker>()

/** How long the event loops of all running threads have been busy, in ms. Includes the time in which they waited for a CPU. */
const readBusyTime = () =>
  [{ performance }, ...trackedThreads].reduce((sum, thread) => sum + thread.performance.eventLoopUtilization().active, 0)

function readCpuTime() {
  const { user, system } = process.cpuUsage()
  return (user + system) / 1000
}

let busyTime = readBusyTime()
let cpuTime = readCpuTime()

function measurePace() {
  const busy = readBusyTime() - busyTime
  if (busy >= 0 && busy < MIN_SAMPLE) return
  const used = readCpuTime() - cpuTime
  // `busy` is negative after a tracked thread has exited. Threads that we don't track, such as those for compression, can push the pace
  // above 1.
  if (busy > 0) paceCell[0] = Math.min(Math.max(used / busy, MIN_PACE), 1)
  busyTime += busy
  cpuTime += used
}

setInterval(() => {
  timeAtUpdate = workTime()
  updatedAt = performance.now()
  if (isMainThread) measurePace()
  pace = paceCell[0]!
}, UPDATE_INTERVAL).unref()
