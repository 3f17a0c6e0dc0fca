import { separateCharacters, toSearchText } from 'qv-core/rules/searchText'
import { Statement, withDatabase } from '../store/database'
import { ensureReadTime } from '../store/readTimeout'
import { similarWords } from './similarWords'

// Full-text search: the index, and how it is queried.

/** The kinds of entries in the index. A chapter with a prompt has two. */
export type Kind = 'USER' | 'GROUP' | 'COLLECTION' | 'CHAPTER' | 'POST' | 'PROMPT' | 'COMMENT' | 'MESSAGE'

export interface Entry {
  kind: Kind
  /** Ids of the shelf, group or conversation that contains it. */
  containers?: (string | null | undefined)[]
  /** Entries whose name equals the search text come first. */
  name?: string | null
  /** Further names, such as a username or tags. */
  names?: (string | null | undefined)[]
  text?: string | null
}

export interface Query {
  kind: Kind
  /** All words have to match, each in one of its spellings. */
  words: readonly (readonly string[])[]
  /** Only entries in one of these. */
  containers?: string[]
}

const BATCH = 100
const fillers: Array<() => void> = []
let statements: ReturnType<typeof prepareAll>

const prepareAll = () => ({
  findByName: new Statement<{ record: string }>(`
    SELECT record FROM searchRecords CROSS JOIN searchTexts ON searchTexts.rowid = number
    WHERE searchRecords.name = ? AND searchTexts MATCH ? ORDER BY number DESC LIMIT ${BATCH}`),
  find: new Statement<{ number: number; record: string }>(`
    SELECT number, record FROM searchTexts JOIN searchRecords ON number = searchTexts.rowid
    WHERE searchTexts MATCH ? AND searchTexts.rowid < ? ORDER BY searchTexts.rowid DESC LIMIT ${BATCH}`),
  numbers: new Statement<{ number: number }>('SELECT number FROM searchRecords WHERE record = ?'),
  addRecord: new Statement('INSERT INTO searchRecords (record, name) VALUES (?, ?)'),
  addText: new Statement('INSERT INTO searchTexts (rowid, place, name, text) VALUES (?, ?, ?, ?)'),
  removeRecord: new Statement('DELETE FROM searchRecords WHERE number = ?'),
  removeText: new Statement('DELETE FROM searchTexts WHERE rowid = ?'),
  knownWords: new Statement<{ term: string }>(`
    SELECT DISTINCT term FROM searchWords WHERE term >= ? AND term < ? AND col <> 'place' AND length(term) BETWEEN ? AND 30`),
})

withDatabase(
  (database, isOutdated) => {
    if (isOutdated) database.exec('DROP TABLE IF EXISTS searchWords; DROP TABLE IF EXISTS searchTexts; DROP TABLE IF EXISTS searchRecords')
    const hasIndex = database.prepare("SELECT 1 FROM sqlite_master WHERE name = 'searchTexts'").get()
    database.exec(`
      CREATE TABLE IF NOT EXISTS searchRecords (number INTEGER PRIMARY KEY AUTOINCREMENT, record TEXT NOT NULL, name TEXT);
      CREATE INDEX IF NOT EXISTS searchRecordsByRecord ON searchRecords (record);
      CREATE INDEX IF NOT EXISTS searchRecordsByName ON searchRecords (name);
      CREATE VIRTUAL TABLE IF NOT EXISTS searchTexts USING fts5(
        place, name, text, content = '', contentless_delete = 1,
        tokenize = "unicode61 remove_diacritics 0 categories 'L* N* M*'", prefix = '1 2 3'
      );
      CREATE VIRTUAL TABLE IF NOT EXISTS searchWords USING fts5vocab(searchTexts, 'col')`)
    statements = prepareAll()
    if (!hasIndex) for (const fill of fillers) fill()
  },
  () => {},
)

/** Registers a function that indexes existing records, for databases without an index. */
export const fillWith = (fill: () => void) => fillers.push(fill)

/** Encodes an id as a single word of the index. */
const containerWord = (id: string) => `in${Buffer.from(id).toString('hex')}`

/** Indexes a record, replacing its previous entries. */
export function indexRecord(record: string, entries: Entry[]) {
  // Not `all`: the driver keeps its results in memory until the event loop continues, which is only after the whole migration.
  for (let entry = statements.numbers.get([record]); entry; entry = statements.numbers.get([record])) {
    statements.removeText.run([entry.number])
    statements.removeRecord.run([entry.number])
  }
  for (const { kind, containers = [], name, names = [], text } of entries) {
    const { lastInsertRowid } = statements.addRecord.run([record, toSearchText(name)])
    const words = [kind, ...containers.filter((id) => typeof id === 'string').map(containerWord)]
    statements.addText.run([lastInsertRowid, words.join(' '), toSearchText([name, ...names].join(' ')), toSearchText(text)])
  }
}

const MAX_WORDS = 10
/** These entries have no names. A search by name would check all their texts in vain. */
const WITHOUT_NAMES: Kind[] = ['COMMENT', 'MESSAGE']

/** Each word with similar words from the index, for typos. The first letter has to be the same. */
export const withSimilar = (words: readonly string[]) =>
  words.slice(0, MAX_WORDS).map((word) => {
    ensureReadTime()
    const [first = ''] = word
    const candidates = statements.knownWords.all([first, `${first}\u{10ffff}`, word.length - 2])
    return [
      word,
      ...similarWords(
        word,
        candidates.map(({ term }) => term),
      ),
    ]
  })

/** The ids of matching records: exact names first, then names that contain the words, then all others, each newest first. */
export function* find({ kind, words, containers }: Query): Generator<string> {
  if (words.length === 0 || containers?.length === 0) return
  const where = [`place : ${kind}`, ...(containers ? [`place : (${containers.map(containerWord).join(' OR ')})`] : [])].join(' AND ')
  const prefixes = words
    .slice(0, MAX_WORDS)
    .map((forms) => `(${forms.map((word) => `"${separateCharacters(word)}" *`).join(' OR ')})`)
    .join(' AND ')
  const yielded = new Set(
    statements.findByName.all([words.map(([word = '']) => separateCharacters(word)).join(' '), where]).map(({ record }) => record),
  )
  yield* yielded
  for (const columns of WITHOUT_NAMES.includes(kind) ? ['text'] : ['name', '{name text}']) {
    let before = Number.MAX_SAFE_INTEGER
    for (;;) {
      const batch = statements.find.all([`${where} AND ${columns} : (${prefixes})`, before])
      for (const { record } of batch) {
        if (!yielded.has(record)) yield record
        yielded.add(record)
      }
      if (batch.length < BATCH) break
      before = batch.at(-1)!.number
    }
  }
}
