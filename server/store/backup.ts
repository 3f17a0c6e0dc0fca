import { accessSync, constants, copyFileSync, existsSync, mkdirSync, readdirSync, renameSync, rmSync, statSync } from 'node:fs'
import { join, resolve } from 'node:path'
import Database from 'libsql'
import { ensure } from '../errors'
import { ON_HOLD } from '../mail/delivery'
import { settings } from '../settings'
import { claimFolder } from './database'

export const DATABASE_FILE = 'quorvane.db'
/** Locked by a running server. Marks a folder as a server's data folder. */
const LOCK_FILE = 'in-use'

/** Whether the whole database can be read. A truncated one can still be opened, and only fails at some queries. */
export function isIntact(file: string): boolean {
  const database = new Database(file)
  try {
    return database.prepare('PRAGMA quick_check(1)').pluck().all()[0] === 'ok'
  } catch (error) {
    if (/^SQLITE_(NOTADB|CORRUPT)/.test((error as { code?: string }).code ?? '')) return false
    throw error
  } finally {
    database.close()
  }
}

/** Copies the uploaded files that the backup lacks. Returns the ids of all files in the database, and of those that are missing on disk. */
function copyFiles(database: Database.Database, from: string, to: string) {
  const files = database.prepare("SELECT _id, json_extract(data, '$.size') AS size FROM files").all() as { _id: string; size: number }[]
  const missing: string[] = []
  for (const { _id, size } of files) {
    // Files never change, so a different size means an incomplete copy.
    if (statSync(join(to, _id), { throwIfNoEntry: false })?.size === size) continue
    try {
      copyFileSync(join(from, _id), join(to, _id), constants.COPYFILE_FICLONE)
    } catch (error) {
      if ((error as NodeJS.ErrnoException).code !== 'ENOENT') throw error
      missing.push(_id)
    }
  }
  return { ids: new Set(files.map(({ _id }) => _id)), missing }
}

/** Keeps the copy from sending queued emails when it is opened elsewhere: the original server sends them. */
function holdOutgoingMail(copy: Database.Database) {
  // Databases from earlier releases may have no send queue.
  if (!copy.prepare("SELECT 1 FROM pragma_table_info('outbox') WHERE name = 'due'").get()) return
  copy.prepare("UPDATE outbox SET due = $held, data = json_set(data, '$.due', $held) WHERE due IS NOT NULL").run({ held: ON_HOLD })
}

/** Copies a data folder, even while its server is running. An earlier copy is only replaced when the new one is complete. */
function copyInstance(from: string, to: string) {
  const [source, target] = [join(from, 'files'), join(to, 'files')]
  const incomplete = join(to, `${DATABASE_FILE}.new`)
  mkdirSync(target, { recursive: true })
  const original = new Database(join(from, DATABASE_FILE))
  // Copy the files before the database. Afterwards, only those that were uploaded in the meantime are left to copy.
  let files = copyFiles(original, source, target)
  let missingBefore: string[]
  do {
    missingBefore = files.missing
    rmSync(incomplete, { force: true })
    original.prepare('VACUUM INTO ?').run(incomplete)
    const copy = new Database(incomplete)
    holdOutgoingMail(copy)
    files = copyFiles(copy, source, target)
    copy.close()
    // A file may have been deleted meanwhile. Then the next copy of the database no longer lists it.
  } while (files.missing.some((id) => !missingBefore.includes(id)))
  original.close()
  ensure(isIntact(incomplete), `The backup in ${to} is damaged.`)
  renameSync(incomplete, join(to, DATABASE_FILE))
  // The folder may contain other files that aren't ours.
  for (const name of readdirSync(target)) if (/^[0-9a-f]{24}$/.test(name) && !files.ids.has(name)) rmSync(join(target, name))
  console.log(`Uploaded files: ${files.ids.size - files.missing.length}`)
  if (files.missing.length > 0) console.log(`Uploaded files that are missing: ${files.missing.length}`)
}

function ensureHasDatabase(folder: string) {
  try {
    accessSync(join(folder, DATABASE_FILE), constants.R_OK)
  } catch (error) {
    const isForbidden = (error as NodeJS.ErrnoException).code === 'EACCES'
    ensure(false, isForbidden ? `The files in ${folder} belong to another user of this machine.` : `There is no data in ${folder}.`)
  }
}

const today = () => new Date().toISOString().slice(0, 10)

/** Creates a backup, or updates an existing one. */
export function backUp(folder = join('backups', today())) {
  const to = resolve(folder)
  ensureHasDatabase(settings.dataFolder)
  ensure(!existsSync(join(to, LOCK_FILE)), `${to} is the data folder of a server. Please choose another one.`)
  copyInstance(settings.dataFolder, to)
  console.log(`${to} holds a backup.`)
}

/** The database and the uploaded files. The data folder may contain other things too. */
const listData = (folder: string) => readdirSync(folder).filter((name) => name === 'files' || name.startsWith(DATABASE_FILE))

/** Restores a backup. The current data is moved to a new subfolder of the data folder. */
export function restore(folder?: string) {
  const { dataFolder } = settings
  ensure(folder, `Please name the folder of the backup, such as ${join('backups', today())}.`)
  const from = resolve(folder)
  ensureHasDatabase(from)
  ensure(isIntact(join(from, DATABASE_FILE)), `The backup in ${from} is damaged.`)
  claimFolder(dataFolder)
  const previousData = listData(dataFolder)
  const replacedFolder = join(dataFolder, `replaced-${Date.now()}`)
  if (previousData.length > 0) mkdirSync(replacedFolder)
  for (const name of previousData) renameSync(join(dataFolder, name), join(replacedFolder, name))
  try {
    copyInstance(from, dataFolder)
  } catch (error) {
    // Move the previous data back. The disk may be too small for both.
    for (const name of listData(dataFolder)) rmSync(join(dataFolder, name), { recursive: true })
    for (const name of previousData) renameSync(join(replacedFolder, name), join(dataFolder, name))
    if (previousData.length > 0) rmSync(replacedFolder, { recursive: true })
    throw error
  }
  console.log(`The backup in ${from} was restored to ${dataFolder}.`)
  if (previousData.length > 0) console.log(`The previous data was moved to ${replacedFolder}.`)
}
