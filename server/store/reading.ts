import { forgetRecord } from './collection'
import { db, forgetAll, Statement } from './database'
import { expectNoWriter } from './writer'

// A reader answers from one state of the database. What it has kept in memory is brought to just that state before.

let known = 0

let changesSince: Statement<{ number: number; collection: string; record: string }> | undefined

export function readNow() {
  expectNoWriter()
  db().exec('BEGIN')
  changesSince ??= new Statement('SELECT number, collection, record FROM changes WHERE number > ? ORDER BY number')
  const changes = changesSince.all([known])
  const [first, last] = [changes[0], changes.at(-1)]
  if (!first || !last) return
  // The journal keeps the last changes only.
  if (first.number > known + 1) forgetAll()
  else for (const { collection, record } of changes) forgetRecord(collection, record)
  known = last.number
}

export function stopReading() {
  db().exec('COMMIT')
}
