import { setImmediate } from 'node:timers/promises'
import { logError } from '../log'
import { Collection, type Stored } from '../store/collection'
import { afterCommit, transaction, waitForCheckpoint } from '../store/database'
import { backgroundQueue } from './FairQueue'

/** What is still to be done for many, such as telling them something. */
interface BackgroundJob extends Stored {
  kind: string
  about: object
  /** For whom. */
  left: string[]
}
const jobs = new Collection<BackgroundJob>('errands', {})

type JobHandler = (about: never, id: string) => void
const handlers = new Map<string, JobHandler>()

/** So many are served before whoever asked for it has his answer. */
const FIRST_BATCH_SIZE = 20
/** Milliseconds for which everybody else may be held up by one piece of work. */
const BATCH_TIME = 5

/** Does as much of the work as fits into one piece, and tells how much that was. */
function runBatch<Item>(items: readonly Item[], work: (item: Item, index: number) => void): number {
  const end = performance.now() + BATCH_TIME
  let done = 0
  transaction(() => {
    while (done < items.length && (done === 0 || performance.now() < end)) work(items[done]!, done++)
  })
  return done
}

/** Does something for each of many while somebody waits for it, and lets others have their turn between two pieces. */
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
    logError(`An errand: ${kind}`, error)
  }
}

/** Lets others have their turn first. */
async function waitForTurn() {
  await setImmediate()
  await waitForCheckpoint()
  await backgroundQueue.acquire('errands', true)
  void setImmediate().then(() => backgroundQueue.release('errands'))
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

/** Goes on with what is left, also from before the server was stopped. Others are answered between two pieces. */
export function runJobs() {
  running ??= runAll()
  return running
}

/** Makes the way to do something for each of many, however many they are. The work finds what it is about by ids, since that may have changed. */
export function defineJob<About extends object>(kind: string, work: (about: About, id: string) => void) {
  handlers.set(kind, work)
  return (about: About, ids: readonly string[]) => {
    for (const id of ids.slice(0, FIRST_BATCH_SIZE)) work(about, id)
    if (ids.length <= FIRST_BATCH_SIZE) return
    jobs.insert({ kind, about, left: ids.slice(FIRST_BATCH_SIZE) })
    afterCommit(runJobs)
  }
}
