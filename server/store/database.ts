import { AsyncLocalStorage } from 'node:async_hooks'
import { mkdirSync, renameSync, rmSync } from 'node:fs'
import { dirname, join } from 'node:path'
import Database from 'libsql'
import AsyncDatabase from 'libsql/promise'
import { ensure } from '../errors'
import { logError } from '../log'
import { type ChangeEach, migrations } from './migrations'
import { ensureWriter } from './writer'

let database: Database.Database | undefined
let stopCheckpoints: (() => void) | undefined

/** The column definitions of each collection when the database was last opened. */
type Sources = Record<string, string>
/** `isOutdated`: migrations have just changed the records, so all columns must be filled again. */
type Prepare = (database: Database.Database, isOutdated: boolean, sources: Sources) => void
const openListeners: Prepare[] = []
const closeListeners: Array<() => void> = []

let lock: Database.Database | undefined

/** Locks the data folder until this process ends. Two servers would miss each other's writes, because both cache records. */
export function claimFolder(folder: string) {
  mkdirSync(folder, { recursive: true })
  lock = new Database(join(folder, 'in-use'))
  lock.exec('BEGIN EXCLUSIVE')
}

/** Opens a database file, or a database in memory for tests. Migrates older data in one transaction. */
export function openDatabase(file: string) {
  if (file !== ':memory:') mkdirSync(dirname(file), { recursive: true })
  closeDatabase()
  database = new Database(file)
  const { format, isNew } = database
    .prepare('SELECT user_version AS format, NOT EXISTS (SELECT 1 FROM sqlite_master) AS isNew FROM pragma_user_version')
    .get() as { format: number; isNew: number }
  const newest = Math.max(...Object.keys(migrations).map(Number))
  ensure(format <= newest, `The data in ${dirname(file)} is from a newer release. Please start that one, or restore an earlier backup.`)
  // Committed writes survive a crash of the server, but a power failure can undo the latest ones. Readers don't wait for the writer.
  // Checkpoints may lock the file for some milliseconds.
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

/** Opens the same file in a reader thread. The writer has already created and migrated everything. */
export function openForReading(file: string) {
  database = new Database(file, { readonly: true })
  database.exec('PRAGMA busy_timeout = 5000; PRAGMA cache_size = -64000')
  const sources = readSources()
  for (const prepare of openListeners) prepare(database, false, sources)
}

export function clearCaches() {
  for (const close of closeListeners) close()
}

let checkpoint: Promise<void> | undefined

/**
 * Long background work waits for a running checkpoint. Without such pauses between writes, no checkpoint would ever copy the whole log, and
 * the log would keep growing.
 */
export const waitForCheckpoint = async () => checkpoint

/** Copies the write-ahead log into the database regularly. This waits for the disk, so it runs in its own thread. */
function runCheckpoints(file: string) {
  // The writer only runs a checkpoint itself when the log reaches 200 MB, which happens if writes never pause.
  db().exec('PRAGMA wal_autocheckpoint = 50000')
  const connection = new AsyncDatabase(file, {})
  async function runCheckpoint() {
    // The second run copies the little that was added during the first.
    for (let time = 0; time < 2; time++) await connection.exec('PRAGMA wal_checkpoint(PASSIVE)')
  }
  const timer = setInterval(() => {
    checkpoint ??= runCheckpoint()
      .catch((error: unknown) => logError('WAL checkpoint', error))
      .finally(() => {
        checkpoint = undefined
      })
  }, 1000).unref()
  return () => {
    clearInterval(timer)
    connection.close()
  }
}

/** Keeps the old data for a rollback to the previous release. Only a complete copy gets the final name. */
function saveCopyBeforeMigration(copy: string) {
  console.log(`The data is being migrated to this release, which may take a few minutes. ${copy} keeps a copy of it.`)
  const part = `${copy}.part`
  rmSync(part, { force: true })
  new Statement('VACUUM INTO ?').run([part])
  renameSync(part, copy)
}

function runMigrations(format: number) {
  for (const [number, migration] of Object.entries(migrations)) {
    if (Number(number) <= format) continue
    if (typeof migration === 'string') db().exec(migration)
    else migration(changeEach)
  }
}

const changeEach: ChangeEach = (collection, change) => {
  // Data from an earlier release may not have this collection yet.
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

/** All rows of a collection, oldest first. They are read in batches, so the collection may be large and may change during the loop. */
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

/** The driver crashes the process at unsupported types, and truncates text at a null character. */
export function bindable(value: unknown): string | number | null {
  if (typeof value === 'string') return value.includes('\0') ? value.replaceAll('\0', '\ufffd') : value
  if (typeof value === 'number') return value
  if (typeof value === 'boolean') return Number(value)
  if (value === null || value === undefined) return null
  throw new TypeError(`The database can't store a value of type ${typeof value}`)
}

/** All parameters go through `bindable`. */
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

/** Calls `open` whenever a database is opened, to prepare tables. `close` clears caches, and is also called when they are outdated. */
export function withDatabase(open: Prepare, close: () => void) {
  openListeners.push(open)
  closeListeners.push(close)
  if (database) open(database, false, {})
}

const beforeWrite = new AsyncLocalStorage<() => void>()

/** Repeats a check before each transaction of asynchronous work. The check throws if a condition no longer holds. */
export const checkBeforeWrites = <Result>(check: () => void, work: () => Result): Result => beforeWrite.run(check, work)

const rollbackSteps: Array<() => void> = []
const commitSteps: Array<() => unknown> = []

/** Anything written after an `await` would be outside of the transaction. */
function ensureSynchronous<Result>(result: Result): Result {
  if (result instanceof Promise) throw new TypeError('A transaction must be synchronous')
  return result
}

/** If `work` throws, all its writes are rolled back. A nested transaction is part of the outer one and only rolled back with it. */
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

/** Undoes changes in memory if the current transaction fails. */
export function onRollback(step: () => void) {
  if (db().inTransaction) rollbackSteps.push(step)
}

/** An error here is only logged, because the transaction is already committed. */
const runAfterCommit = (step: () => unknown) =>
  void beforeWrite.exit(() => new Promise((resolve) => resolve(step()))).catch((error) => logError('After-commit step', error))

/** Runs a step once the current transaction is committed, or immediately outside of one. For effects that can't be undone. */
export function afterCommit(step: () => unknown) {
  if (database?.inTransaction) commitSteps.push(step)
  else runAfterCommit(step)
}
