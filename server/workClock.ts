import { performance } from 'node:perf_hooks'

/** Milliseconds after which it is found out again how fast the clock runs. */
const OFTEN = 500
/** Fewer tell nothing. */
const ENOUGH = 10
const SLOWEST = 0.1

let pace = 1
let told = 0
let since = performance.now()

/**
 * Milliseconds on a clock that runs slower while others have the processor. What somebody asks for is measured by the work
 * that it makes: on a crowded machine every page would be too much otherwise.
 */
export const workNow = () => told + (performance.now() - since) * pace

let { active } = performance.eventLoopUtilization()
let { user, system } = process.cpuUsage()

setInterval(() => {
  told = workNow()
  since = performance.now()
  const wanted = performance.eventLoopUtilization().active - active
  if (wanted < ENOUGH) return
  const used = process.cpuUsage()
  const had = (used.user + used.system - user - system) / 1000
  // The threads beside this one count as well: what they did must not speed up the clock.
  pace = Math.min(Math.max(had / wanted, SLOWEST), 1)
  active += wanted
  ;({ user, system } = used)
}, OFTEN).unref()
