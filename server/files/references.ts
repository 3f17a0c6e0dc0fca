import { type Stored, watchAll } from '../store/collection'
import { afterCommit, Statement, withDatabase } from '../store/database'
import { files, removeFile } from './fileStore'

// Tracks which records refer to a file. The file is deleted together with the last record that refers to it.

let statements: ReturnType<typeof prepareAll>

const prepareAll = () => ({
  add: new Statement('INSERT OR IGNORE INTO fileUses (file, record) VALUES (?, ?)'),
  remove: new Statement('DELETE FROM fileUses WHERE file = ? AND record = ?'),
  find: new Statement('SELECT 1 FROM fileUses WHERE file = ? LIMIT 1'),
})

const filesIn = (text: string) => new Set(Array.from(text.matchAll(/\/files\/([0-9a-f]{24})\//g), ([, id]) => id as string))

withDatabase(
  (database, isOutdated) => {
    if (isOutdated) database.exec('DROP TABLE IF EXISTS fileUses')
    const hasTable = database.prepare("SELECT 1 FROM sqlite_master WHERE name = 'fileUses'").get()
    database.exec('CREATE TABLE IF NOT EXISTS fileUses (file TEXT, record TEXT, PRIMARY KEY (file, record)) WITHOUT ROWID')
    statements = prepareAll()
    if (hasTable) return
    const tables = database
      .prepare("SELECT m.name FROM sqlite_master m JOIN pragma_table_info(m.name) c WHERE m.type = 'table' AND c.name = 'data'")
      .pluck()
      .all()
    for (const table of tables) {
      const rows = database.prepare(`SELECT _id, data FROM "${table}" WHERE data LIKE '%/files/%'`).all() as { _id: string; data: string }[]
      for (const { _id, data } of rows) for (const file of filesIn(data)) statements.add.run([file, `${table} ${_id}`])
    }
  },
  () => {},
)

const isUsed = (file: string) => statements.find.get([file]) !== undefined

watchAll((collection, after: Stored | undefined, before: Stored | undefined) => {
  const current = filesIn(after ? JSON.stringify(after) : '')
  const earlier = filesIn(before ? JSON.stringify(before) : '')
  const record = `${collection} ${(after ?? before)!._id}`
  for (const file of current) {
    if (earlier.has(file)) continue
    statements.add.run([file, record])
    if (files.get(file)?.isUsed === false) files.update(file, { isUsed: true })
  }
  for (const file of earlier) {
    if (current.has(file)) continue
    statements.remove.run([file, record])
    // Whether the file is still used is checked after the commit, because the transaction may add another reference to it. Unknown ids are
    // skipped, since a text can contain thousands.
    if (files.get(file)) afterCommit(() => !isUsed(file) && removeFile(file))
  }
})
