import { evictRecord } from './collection'
import { clearCaches, db, Statement } from './database'
import { neededWriter, startReaderQuery } from './writer'

let lastChange = 0

let changesSince: Statement<{ number: number; collection: string; record: string }> | undefined

/** Forgets of what is kept in memory all that others have changed since. */
function evictChanged() {
  changesSince ??= new Statement('SELECT number, collection, record FROM changes WHERE number > ? ORDER BY number')
  const changes = changesSince.all([lastChange])
  const [first, last] = [changes[0], changes.at(-1)]
  if (!first || !last) return
  // The journal keeps the last changes only.
  if (first.number > lastChange + 1) clearCaches()
  else for (const { collection, record } of changes) evictRecord(collection, record)
  lastChange = last.number
}

/** Answers from one state of the database, in memory as on the disk; gives nothing when only the writer can answer. */
export async function readSnapshot<Answer>(answer: () => Promise<Answer>): Promise<Answer | undefined> {
  startReaderQuery()
  db().exec('BEGIN')
  try {
    evictChanged()
    const given = await answer()
    return neededWriter() ? undefined : given
  } finally {
    db().exec('COMMIT')
  }
}
