import { Statement, withDatabase } from '../store/database'

/** One kind of thing that a search can find; a chapter with a prompt is two. */
export type Kind = 'USER' | 'GROUP' | 'COLLECTION' | 'CHAPTER' | 'POST' | 'PROMPT' | 'COMMENT' | 'MESSAGE'

export interface Entry {
  kind: Kind
  /** The ids of what it lies in: a shelf, a group, a conversation. */
  places?: (string | null | undefined)[]
  name?: string | null
  text?: string | null
}

export interface Question {
  kind: Kind
  words: string[]
  /** Any of these. */
  places?: string[]
}

const BATCH = 100
const fillers: Array<() => void> = []
let statements: ReturnType<typeof prepareAll>

const prepareAll = () => ({
  find: new Statement<{ number: number; record: string }>(`
    SELECT number, record FROM searchTexts JOIN searchRecords ON number = searchTexts.rowid
    WHERE searchTexts MATCH ? AND searchTexts.rowid < ? ORDER BY searchTexts.rowid DESC LIMIT ${BATCH}`),
  numbers: new Statement<{ number: number }>('SELECT number FROM searchRecords WHERE record = ?'),
  addRecord: new Statement('INSERT INTO searchRecords (record) VALUES (?)'),
  addText: new Statement('INSERT INTO searchTexts (rowid, place, name, text) VALUES (?, ?, ?, ?)'),
  removeRecord: new Statement('DELETE FROM searchRecords WHERE number = ?'),
  removeText: new Statement('DELETE FROM searchTexts WHERE rowid = ?'),
})

withDatabase(
  (database) => {
    const known = database.prepare("SELECT 1 FROM sqlite_master WHERE name = 'searchTexts'").get()
    database.exec(`
      CREATE TABLE IF NOT EXISTS searchRecords (number INTEGER PRIMARY KEY AUTOINCREMENT, record TEXT NOT NULL);
      CREATE INDEX IF NOT EXISTS searchRecordsByRecord ON searchRecords (record);
      CREATE VIRTUAL TABLE IF NOT EXISTS searchTexts USING fts5(
        place, name, text, content = '', contentless_delete = 1, tokenize = "unicode61 remove_diacritics 2", prefix = '1 2 3'
      )`)
    statements = prepareAll()
    if (!known) for (const fill of fillers) fill()
  },
  () => {},
)

/** What puts everything into the index, for a database from before it. */
export const fillWith = (fill: () => void) => fillers.push(fill)

/** An id as one word of the index. */
const place = (id: string) => `in${Buffer.from(id).toString('hex')}`

/** Puts a record into the index, in place of what stood there. */
export function indexRecord(record: string, entries: Entry[]) {
  for (const { number } of statements.numbers.all([record])) {
    statements.removeText.run([number])
    statements.removeRecord.run([number])
  }
  for (const { kind, places = [], name, text } of entries) {
    const { lastInsertRowid } = statements.addRecord.run([record])
    const words = [kind, ...places.filter((id) => typeof id === 'string').map(place)]
    statements.addText.run([lastInsertRowid, words.join(' '), name ?? '', text ?? ''])
  }
}

export const wordsOf = (text: string) => text.match(/[\p{L}\p{N}\p{M}]+/gu)?.slice(0, 10) ?? []

/** The ids of matching records, newest first: those with the words in their name before the others. */
export function* find({ kind, words, places }: Question): Generator<string> {
  if (words.length === 0 || places?.length === 0) return
  const where = [`place : ${kind}`, ...(places ? [`place : (${places.map(place).join(' OR ')})`] : [])].join(' AND ')
  const beginnings = words.map((word) => `"${word}" *`).join(' AND ')
  const found = new Set<string>()
  for (const columns of ['name', '{name text}']) {
    let below = Number.MAX_SAFE_INTEGER
    for (;;) {
      const batch = statements.find.all([`${where} AND ${columns} : (${beginnings})`, below])
      for (const { record } of batch) {
        if (!found.has(record)) yield record
        found.add(record)
      }
      if (batch.length < BATCH) break
      below = batch.at(-1)!.number
    }
  }
}
