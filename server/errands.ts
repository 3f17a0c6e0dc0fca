import { setImmediate } from 'node:timers/promises'
import { logError } from './log'
import { Collection, type Stored } from './store/collection'
import { afterCommit, logMoved, transaction } from './store/database'
import { background } from './turns'

/** What is still to be done for many, such as telling them something. */
interface Errand extends Stored {
  kind: string
  about: object
  /** For whom. */
  left: string[]
}
const errands = new Collection<Errand>('errands', {})

type Work = (about: never, id: string) => void
const kinds = new Map<string, Work>()

/** So many are served before whoever asked for it has his answer. */
const AT_ONCE = 20
/** Milliseconds for which everybody else may be held up by one piece of work. */
const PIECE = 5

/** Does as much of the work as fits into one piece, and tells how much that was. */
function doPiece<Item>(items: readonly Item[], work: (item: Item, index: number) => void): number {
  const end = performance.now() + PIECE
  let done = 0
  transaction(() => {
    while (done < items.length && (done === 0 || performance.now() < end)) work(items[done]!, done++)
  })
  return done
}

/** Does something for each of many while somebody waits for it, and lets others have their turn between two pieces. */
export async function inPieces<Item>(items: readonly Item[], work: (item: Item, index: number) => void) {
  for (let done = 0; done < items.length; ) {
    await takeTurn()
    const start = done
    done += doPiece(items.slice(start), (item, index) => work(item, start + index))
  }
}

function serve({ kind, about }: Errand, id: string) {
  try {
    kinds.get(kind)?.(about as never, id)
  } catch (error) {
    logError(`An errand: ${kind}`, error)
  }
}

/** Lets others have their turn first. */
async function takeTurn() {
  await setImmediate()
  await logMoved()
  await background.take('errands', true)
  void setImmediate().then(() => background.giveBack('errands'))
}

let running: Promise<void> | undefined

async function run() {
  try {
    for (;;) {
      await takeTurn()
      const [errand] = errands.select('ORDER BY rowid LIMIT 1')
      if (!errand) return
      transaction(() => {
        const left = errand.left.slice(doPiece(errand.left, (id) => serve(errand, id)))
        if (left.length > 0) errands.update(errand._id, { left })
        else errands.remove(errand._id)
      })
    }
  } finally {
    running = undefined
  }
}

/** Goes on with what is left, also from before the server was stopped. Others are answered between two pieces. */
export function runErrands() {
  running ??= run()
  return running
}

/** Makes the way to do something for each of many, however many they are. The work finds what it is about by ids, since that may have changed. */
export function forMany<About extends object>(kind: string, work: (about: About, id: string) => void) {
  kinds.set(kind, work)
  return (about: About, ids: readonly string[]) => {
    for (const id of ids.slice(0, AT_ONCE)) work(about, id)
    if (ids.length <= AT_ONCE) return
    errands.insert({ kind, about, left: ids.slice(AT_ONCE) })
    afterCommit(runErrands)
  }
}
