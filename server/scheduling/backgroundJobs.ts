import { setImmediate } from 'node:timers/promises'
import { logError } from '../log'
import { Collection, type Stored } from '../store/collection'
import { afterCommit, transaction, waitForCheckpoint } from '../store/database'
import { backgroundQueue } from './FairQueue'

/** A background job with many recipients, such as notifying all followers of a post. It continues after a restart. */
interface BackgroundJob extends Stored {
  kind: string
  about: object
  /** Ids of the remaining recipients. */
  left: string[]
}
const jobs = new Collection<BackgroundJob>('errands', {})

type JobHandler = (about: never, id: string) => void
const handlers = new Map<string, JobHandler>()

/** How many recipients are handled immediately, before the mutation returns. */
const FIRST_BATCH_SIZE = 20
/** How long one batch may block the event loop, in ms. */
const BATCH_TIME = 5

/** Works through the items in one transaction until the time is up. Returns how many were done. */
function runBatch<Item>(items: readonly Item[], work: (item: Item, index: number) => void): number {
  const end = performance.now() + BATCH_TIME
  let done = 0
  transaction(() => {
    while (done < items.length && (done === 0 || performance.now() < end)) work(items[done]!, done++)
  })
  return done
}

/** Handles many items within a request. Between batches, other requests are answered. */
export async function forEachInBatches<Item>(items: readonly Item[], work: (item: Item, index: number) => void) {
  for (let done = 0; done < items.length; ) {
    await waitForTurn()
    const start = done
    done += runBatch(items.slice(start), (item, index) => work(item, start + index))
  }
}

function runFor({ kind, about }: BackgroundJob, id: string) {
  try {
    handlers.get(kind)?.(about as never, id)
  } catch (error) {
    logError(`Background job: ${kind}`, error)
  }
}

/** Lets requests and subscriptions go first. */
async function waitForTurn() {
  await setImmediate()
  await waitForCheckpoint()
  await backgroundQueue.acquire('jobs', true)
  void setImmediate().then(() => backgroundQueue.release('jobs'))
}

let running: Promise<void> | undefined

async function runAll() {
  try {
    for (;;) {
      await waitForTurn()
      const [job] = jobs.select('ORDER BY rowid LIMIT 1')
      if (!job) return
      transaction(() => {
        const left = job.left.slice(runBatch(job.left, (id) => runFor(job, id)))
        if (left.length > 0) jobs.update(job._id, { left })
        else jobs.remove(job._id)
      })
    }
  } finally {
    running = undefined
  }
}

/** Runs all stored jobs, including those from before a restart. */
export function runJobs() {
  running ??= runAll()
  return running
}

/**
 * Returns a function that starts a background job of this kind. `about` should hold ids, not records: these may change before the job runs.
 */
export function defineJob<About extends object>(kind: string, work: (about: About, id: string) => void) {
  handlers.set(kind, work)
  return (about: About, ids: readonly string[]) => {
    for (const id of ids.slice(0, FIRST_BATCH_SIZE)) work(about, id)
    if (ids.length <= FIRST_BATCH_SIZE) return
    jobs.insert({ kind, about, left: ids.slice(FIRST_BATCH_SIZE) })
    afterCommit(runJobs)
  }
}
