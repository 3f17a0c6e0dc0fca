import { forgetRecord } from './collection'
import { db, forgetAll, Statement } from './database'
import { beginReading, neededWriter } from './writer'

let known = 0

let changesSince: Statement<{ number: number; collection: string; record: string }> | undefined

/** Forgets of what is kept in memory all that others have changed since. */
function forgetChanged() {
  changesSince ??= new Statement('SELECT number, collection, record FROM changes WHERE number > ? ORDER BY number')
  const changes = changesSince.all([known])
  const [first, last] = [changes[0], changes.at(-1)]
  if (!first || !last) return
  // The journal keeps the last changes only.
  if (first.number > known + 1) forgetAll()
  else for (const { collection, record } of changes) forgetRecord(collection, record)
  known = last.number
}

/** Answers from one state of the database, in memory as on the disk; gives nothing when only the writer can answer. */
export async function readAtOnce<Answer>(answer: () => Promise<Answer>): Promise<Answer | undefined> {
  beginReading()
  db().exec('BEGIN')
  try {
    forgetChanged()
    const given = await answer()
    return neededWriter() ? undefined : given
  } finally {
    db().exec('COMMIT')
  }
}
