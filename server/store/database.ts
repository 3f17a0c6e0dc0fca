import { mkdirSync } from 'node:fs'
import { dirname, join } from 'node:path'
import Database from 'libsql'

let database: Database.Database | undefined
/** Rises when columns or indexes hold something else than before, so that older databases are made anew. */
const FORMAT = 2

type Prepare = (database: Database.Database, isOutdated: boolean) => void
const opened: Prepare[] = []
const closed: Array<() => void> = []

let lock: Database.Database | undefined

/** Keeps other servers off the folder until this process ends: none would hear of what another one keeps in memory. */
export function claimFolder(folder: string) {
  mkdirSync(folder, { recursive: true })
  lock = new Database(join(folder, 'in-use'))
  lock.exec('BEGIN EXCLUSIVE')
}

/** Opens the database file, or one in memory for tests. */
export function openDatabase(file: string) {
  if (file !== ':memory:') mkdirSync(dirname(file), { recursive: true })
  closeDatabase()
  database = new Database(file)
  // An answered write survives the end of this process; readers don't wait for writers.
  database.exec('PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL; PRAGMA cache_size = -64000')
  const { user_version } = database.prepare('PRAGMA user_version').get() as { user_version: number }
  for (const prepare of opened) prepare(database, user_version < FORMAT)
  database.exec(`PRAGMA user_version = ${FORMAT}`)
}

export function closeDatabase() {
  for (const forget of closed) forget()
  database?.close()
  database = undefined
}

export function db(): Database.Database {
  if (!database) throw new Error('The database is not open')
  return database
}

export type Value = string | number | boolean | null

/** The driver ends the whole process at a value that it doesn't know, and ends a text at a zero sign. */
function bindable(value: unknown): string | number | null {
  if (typeof value === 'string') return value.includes('\0') ? value.replaceAll('\0', '\ufffd') : value
  if (typeof value === 'number') return value
  if (typeof value === 'boolean') return Number(value)
  if (value === null || value === undefined) return null
  throw new TypeError(`The database takes no ${typeof value}`)
}

/** The way in which values reach the database. */
export class Statement<Row = unknown> {
  private readonly statement: Database.Statement

  constructor(sql: string) {
    this.statement = db().prepare(sql)
  }

  get(values: readonly unknown[] = []) {
    return this.statement.get(values.map(bindable)) as Row | undefined
  }

  all(values: readonly unknown[] = []) {
    return this.statement.all(values.map(bindable)) as Row[]
  }

  run(values: readonly unknown[] = []) {
    return this.statement.run(values.map(bindable))
  }
}

/** A collection makes its table when the database opens and forgets what it kept when it closes. */
export function withDatabase(open: Prepare, close: () => void) {
  opened.push(open)
  closed.push(close)
  if (database) open(database, false)
}

const undo: Array<() => void> = []
const afterwards: Array<() => void> = []

/** What is written after a wait would lie outside of the transaction. */
function finished<Result>(result: Result): Result {
  if (result instanceof Promise) throw new TypeError('A transaction does not wait')
  return result
}

/** Everything that `work` writes happens, or nothing of it. */
export function transaction<Result>(work: () => Result): Result {
  if (db().inTransaction) return finished(work())
  db().exec('BEGIN IMMEDIATE')
  let result: Result
  try {
    result = finished(work())
    db().exec('COMMIT')
  } catch (error) {
    if (db().inTransaction) db().exec('ROLLBACK')
    for (const step of undo.splice(0).reverse()) step()
    afterwards.length = 0
    throw error
  }
  undo.length = 0
  for (const step of afterwards.splice(0)) step()
  return result
}

/** What must be taken back in memory when the running transaction fails. */
export function onRollback(step: () => void) {
  if (db().inTransaction) undo.push(step)
}

/** What the world may hear only when the writes stand: at once, or after the running transaction. */
export function afterCommit(step: () => void) {
  if (database?.inTransaction) afterwards.push(step)
  else step()
}
