import { AsyncLocalStorage } from 'node:async_hooks'
import { mkdirSync, renameSync, rmSync } from 'node:fs'
import { dirname, join } from 'node:path'
import Database from 'libsql'
import DatabaseBeside from 'libsql/promise'
import { ensure } from '../errors'
import { logError } from '../log'
import { type ChangeEach, migrations } from './migrations'
import { ensureWriter } from './writer'

let database: Database.Database | undefined
let stopCheckpoints: (() => void) | undefined

/** What the columns of each collection were made from when the database was opened the last time. */
type Sources = Record<string, string>
/** In an outdated database the records were of an earlier format until now: whatever is made from them is made anew. */
type Prepare = (database: Database.Database, isOutdated: boolean, sources: Sources) => void
const openListeners: Prepare[] = []
const closeListeners: Array<() => void> = []

let lock: Database.Database | undefined

/** Keeps other servers off the folder until this process ends: none would hear of what another one keeps in memory. */
export function claimFolder(folder: string) {
  mkdirSync(folder, { recursive: true })
  lock = new Database(join(folder, 'in-use'))
  lock.exec('BEGIN EXCLUSIVE')
}

/** Opens the database file, or one in memory for tests. What a new release changes in an old file, it changes as a whole or not at all. */
export function openDatabase(file: string) {
  if (file !== ':memory:') mkdirSync(dirname(file), { recursive: true })
  closeDatabase()
  database = new Database(file)
  const { format, isNew } = database
    .prepare('SELECT user_version AS format, NOT EXISTS (SELECT 1 FROM sqlite_master) AS isNew FROM pragma_user_version')
    .get() as { format: number; isNew: number }
  const newest = Math.max(...Object.keys(migrations).map(Number))
  ensure(format <= newest, `The data in ${dirname(file)} is from a newer release. Please start that one, or restore an earlier backup.`)
  // An answered write survives the end of this process; readers don't wait for writers.
  // Whoever copies the log while people write may hold the file for some milliseconds.
  database.exec('PRAGMA busy_timeout = 5000; PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL; PRAGMA cache_size = -64000')
  const isOutdated = !isNew && format < newest
  if (isOutdated) saveCopyBeforeMigration(`${file}.format-${format}`)
  transaction(() => {
    if (isOutdated) runMigrations(format)
    prepareAll(isOutdated)
    db().exec(`PRAGMA user_version = ${newest}`)
  })
  if (file !== ':memory:') stopCheckpoints = runCheckpoints(file)
}

/** The same file for a thread that only reads. The writer has made everything that is in it. */
export function openForReading(file: string) {
  database = new Database(file, { readonly: true })
  database.exec('PRAGMA busy_timeout = 5000; PRAGMA cache_size = -64000')
  const sources = readSources()
  for (const prepare of openListeners) prepare(database, false, sources)
}

export function clearCaches() {
  for (const forget of closeListeners) forget()
}

let checkpoint: Promise<void> | undefined

/** Whoever writes very much waits now and then until the disk has followed: the log begins anew only when all of it has been moved. */
export const waitForCheckpoint = async () => checkpoint

/** Brings what was written from the log into the file. That waits for the disk, so it happens in a thread of its own. */
function runCheckpoints(file: string) {
  // Only a log of 200 MB, which grows when writing never pauses, is moved by the one who writes.
  db().exec('PRAGMA wal_autocheckpoint = 50000')
  const beside = new DatabaseBeside(file, {})
  async function move() {
    // What is added meanwhile is little, and moved at once.
    for (let time = 0; time < 2; time++) await beside.exec('PRAGMA wal_checkpoint(PASSIVE)')
  }
  const timer = setInterval(() => {
    checkpoint ??= move()
      .catch((error: unknown) => logError('The log of the database', error))
      .finally(() => {
        checkpoint = undefined
      })
  }, 1000).unref()
  return () => {
    clearInterval(timer)
    beside.close()
  }
}

/** For whoever has to go back to the release before. Only a whole copy bears the name. */
function saveCopyBeforeMigration(copy: string) {
  console.log(`The data is being migrated to this release, which may take a few minutes. ${copy} keeps a copy of it.`)
  const part = `${copy}.part`
  rmSync(part, { force: true })
  new Statement('VACUUM INTO ?').run([part])
  renameSync(part, copy)
}

function runMigrations(format: number) {
  for (const [number, step] of Object.entries(migrations)) {
    if (Number(number) <= format) continue
    if (typeof step === 'string') db().exec(step)
    else step(changeEach)
  }
}

const changeEach: ChangeEach = (collection, change) => {
  // It may have come with a later release than the data.
  if (!new Statement('SELECT 1 FROM sqlite_master WHERE name = ?').get([collection])) return
  const write = new Statement(`UPDATE "${collection}" SET data = ? WHERE _id = ?`)
  for (const { _id, data } of rowsOf(collection)) {
    const record = JSON.parse(data)
    change(record)
    const changed = JSON.stringify(record)
    if (changed !== data) write.run([changed, _id])
  }
}

type Row = Record<string, Value> & { rowid: number; _id: string; data: string }

/** All rows of a collection, the oldest first. They are read in parts, so that they may be many, and may be changed meanwhile. */
export function* rowsOf(collection: string): Generator<Row> {
  const next = new Statement<Row>(`SELECT rowid, * FROM "${collection}" WHERE rowid > ? ORDER BY rowid LIMIT 500`)
  for (let rows = next.all([0]); rows.length > 0; rows = next.all([rows.at(-1)!.rowid])) yield* rows
}

const readSources = (): Sources =>
  Object.fromEntries(db().prepare('SELECT collection, source FROM columnSources').raw().all() as [string, string][])

function prepareAll(isOutdated: boolean) {
  db().exec(`
    CREATE TABLE IF NOT EXISTS columnSources (collection TEXT PRIMARY KEY, source TEXT);
    CREATE TABLE IF NOT EXISTS changes (number INTEGER PRIMARY KEY AUTOINCREMENT, collection TEXT, record TEXT);
    CREATE TRIGGER IF NOT EXISTS changesKept AFTER INSERT ON changes BEGIN DELETE FROM changes WHERE number <= new.number - 10000; END`)
  const sources = readSources()
  for (const prepare of openListeners) prepare(db(), isOutdated, sources)
  new Statement('INSERT OR REPLACE INTO columnSources SELECT key, value FROM json_each(?)').run([JSON.stringify(sources)])
}

export function closeDatabase() {
  clearCaches()
  stopCheckpoints?.()
  stopCheckpoints = undefined
  database?.close()
  database = undefined
}

export function db(): Database.Database {
  if (!database) throw new Error('The database is not open')
  return database
}

export type Value = string | number | boolean | null

/** The driver ends the whole process at a value that it doesn't know, and ends a text at a zero sign. */
export function bindable(value: unknown): string | number | null {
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
    ensureWriter()
    return this.statement.run(values.map(bindable))
  }
}

/** A collection makes its table when the database opens and forgets what it kept when it closes. */
export function withDatabase(open: Prepare, close: () => void) {
  openListeners.push(open)
  closeListeners.push(close)
  if (database) open(database, false, {})
}

const beforeWrite = new AsyncLocalStorage<() => void>()

/** For work that waits on its way: `ask` is called again before all that it writes, and refuses what is no longer so. */
export const checkBeforeWrites = <Result>(ask: () => void, work: () => Result): Result => beforeWrite.run(ask, work)

const rollbackSteps: Array<() => void> = []
const commitSteps: Array<() => unknown> = []

/** What is written after a wait would lie outside of the transaction. */
function ensureSynchronous<Result>(result: Result): Result {
  if (result instanceof Promise) throw new TypeError('A transaction does not wait')
  return result
}

/** Everything that `work` writes happens, or nothing of it. */
export function transaction<Result>(work: () => Result): Result {
  if (db().inTransaction) return ensureSynchronous(work())
  beforeWrite.getStore()?.()
  db().exec('BEGIN IMMEDIATE')
  let result: Result
  try {
    result = ensureSynchronous(work())
    db().exec('COMMIT')
  } catch (error) {
    if (db().inTransaction) db().exec('ROLLBACK')
    for (const step of rollbackSteps.splice(0).reverse()) step()
    commitSteps.length = 0
    throw error
  }
  rollbackSteps.length = 0
  for (const step of commitSteps.splice(0)) runAfterCommit(step)
  return result
}

/** What must be taken back in memory when the running transaction fails. */
export function onRollback(step: () => void) {
  if (db().inTransaction) rollbackSteps.push(step)
}

/** What has been written stands, whatever goes wrong with what follows from it. */
const runAfterCommit = (step: () => unknown) =>
  void beforeWrite.exit(() => new Promise((resolve) => resolve(step()))).catch((error) => logError('What follows a write', error))

/** What the world may hear only when the writes stand: at once, or after the running transaction. */
export function afterCommit(step: () => unknown) {
  if (database?.inTransaction) commitSteps.push(step)
  else runAfterCommit(step)
}
