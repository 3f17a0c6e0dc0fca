import { evictRecord } from './collection'
import { clearCaches, db, Statement } from './database'
import { neededWriter, startReaderQuery } from './writer'

let lastChange = 0

let changesSince: Statement<{ number: number; collection: string; record: string }> | undefined

/** Removes records from the cache that the writer has changed since the last query. */
function evictChanged() {
  changesSince ??= new Statement('SELECT number, collection, record FROM changes WHERE number > ? ORDER BY number')
  const changes = changesSince.all([lastChange])
  const [first, last] = [changes[0], changes.at(-1)]
  if (!first || !last) return
  // Older changes are deleted from the table, so some may be missing.
  if (first.number > lastChange + 1) clearCaches()
  else for (const { collection, record } of changes) evictRecord(collection, record)
  lastChange = last.number
}

/** Runs a query on one consistent state of database and cache. Returns undefined if only the writer can run it. */
export async function readSnapshot<Result>(run: () => Promise<Result>): Promise<Result | undefined> {
  startReaderQuery()
  db().exec('BEGIN')
  try {
    evictChanged()
    const result = await run()
    return neededWriter() ? undefined : result
  } finally {
    db().exec('COMMIT')
  }
}
