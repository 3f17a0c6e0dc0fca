import { randomBytes } from 'node:crypto'
import { ensure } from '../errors'
import { bindable, onRollback, rowsOf, Statement, type Value, withDatabase } from './database'
import { ensureReadTime } from './readTimeout'

export interface Stored {
  _id: string
}

/** A list matches any of its values. */
export type Where = Record<string, Value | undefined | readonly Value[]>

export interface ListOptions {
  /** A column name, with "-" in front for descending order. Ties are ordered by the collection's `ties` column, then by `_id`. */
  order?: string
  limit?: number
}

export interface WalkOptions<Item> {
  where?: Where
  /** An additional SQL condition, with its parameters. */
  sql?: string
  values?: Value[]
  /** A column as in `ListOptions`. Records in which it is null are left out. */
  order: string
  /** A filter for what SQL can't decide, such as permissions. */
  filter?: (item: Item) => boolean
}

export interface PageOptions<Item> extends WalkOptions<Item> {
  limit?: number | null
  cursor?: string | null
}

export interface Page<Item> {
  cursor: string | null
  hasMore: boolean
  results: Item[]
}

/** Called within the transaction of each write, with the record after and before it. */
type Watcher<Item> = (after: Item | undefined, before: Item | undefined) => void

/** By collection: removes a record from the cache after another thread has changed it. */
const cacheEvictors = new Map<string, (id: string) => void>()

export const evictRecord = (collection: string, id: string) => cacheEvictors.get(collection)?.(id)

const allWatchers: Array<(collection: string, after: Stored | undefined, before: Stored | undefined) => void> = []

/** Watches the writes to all collections. */
export const watchAll = (watcher: (typeof allWatchers)[number]) => allWatchers.push(watcher)

export const DEFAULT_PAGE = 10
const MAX_PAGE = 200
const BATCH_SIZE = 50
const CACHE_SIZE = 20_000
/** Size limit of a record as JSON, in characters. Lists load all their records completely. */
const MAX_RECORD_LENGTH = 100_000
/** Cards can be as long as a small book, groups can be events with hundreds of sessions, and clients never load background jobs. */
const MAX_LENGTHS: Record<string, number> = { cards: 300_000, groups: 300_000, errands: Number.POSITIVE_INFINITY }
/** How many records the cached lists of one collection may hold together. */
const RESULT_CACHE_SIZE = 100_000

type Column<Item> = string | ((item: Item) => Value | undefined)
/** A record's values in the columns of the order. The cursor of a page contains them. */
type Position = Value[]

export const newId = () => randomBytes(12).toString('hex')

/** Gives each entry an id, by which clients refer to it even if others have reordered the list. */
export const withIds = <Entry extends { _id?: string | null }>(entries: readonly Entry[] | null | undefined) =>
  entries?.map((entry) => ({ ...entry, _id: entry._id || newId() }))

/**
 * A table of records of one kind, stored as JSON next to the columns by which they are searched. A column is a path into the record
 * ("date.publish") or a function of the record. Records are cached and must never be changed in place: `update` writes a new one.
 */
export class Collection<Item extends Stored> {
  private records = new Map<string, Item | undefined>()
  /** The older half of the cache. It is dropped as a whole when the newer half is full, because evicting single records is slow. */
  private olderRecords = new Map<string, Item | undefined>()
  /** Results of `list` since the last write. Permission checks repeat the same queries for every record of a page. */
  private readonly cachedLists = new Map<string, readonly Item[]>()
  private cachedListSize = 0
  private readonly watchers: Watcher<Item>[] = []
  private statements = new Map<string, Statement>()

  constructor(
    readonly name: string,
    private readonly columns: Record<string, Column<Item>>,
    /** Combinations of columns that are searched together. Each column also has an index of its own. */
    indexes: string[][] = [],
    /** The column that decides the order of records with equal values. It is sorted in the same direction. */
    private readonly ties?: string,
  ) {
    withDatabase(
      (database, isOutdated, sources) => {
        const names = Object.keys(columns)
        // Functions are compared by their source code: when it changes, the columns are filled again.
        const source = JSON.stringify(columns, (_, column) => (typeof column === 'function' ? String(column) : column))
        const existing = database.prepare(`SELECT name FROM pragma_table_info('${name}')`).pluck().all()
        if (existing.length === 0)
          database.exec(
            `CREATE TABLE "${name}" (_id TEXT PRIMARY KEY${names.map((column) => `, "${column}"`).join('')}, data TEXT NOT NULL)`,
          )
        else {
          for (const column of names) if (!existing.includes(column)) database.exec(`ALTER TABLE "${name}" ADD COLUMN "${column}"`)
          if (isOutdated || source !== sources[name]) this.fillColumns()
        }
        sources[name] = source
        for (const index of [...names.map((column) => [column]), ...indexes]) {
          const parts = [...new Set([...index, '_id'])].map((column) => `"${column}"`)
          database.exec(`CREATE INDEX IF NOT EXISTS "${name} ${index.join(' ')}" ON "${name}" (${parts.join(', ')})`)
        }
        for (const [event, row] of Object.entries({ INSERT: 'new', UPDATE: 'new', DELETE: 'old' }))
          database.exec(`CREATE TRIGGER IF NOT EXISTS "${name} ${event}" AFTER ${event} ON "${name}"
            BEGIN INSERT INTO changes (collection, record) VALUES ('${name}', ${row}._id); END`)
      },
      () => {
        this.records.clear()
        this.olderRecords.clear()
        this.clearLists()
        this.statements = new Map()
      },
    )
    cacheEvictors.set(name, (id) => this.evict(id))
  }

  get(id: string | null | undefined): Item | undefined {
    if (!id) return undefined
    const cached = this.records.get(id)
    if (cached || this.records.has(id)) return cached
    if (this.olderRecords.has(id)) return this.addToCache(id, this.olderRecords.get(id))
    const row = this.prepare(`SELECT data FROM "${this.name}" WHERE _id = ?`).get([id]) as { data: string } | undefined
    // Cache missing records too: permission checks look up many memberships that don't exist.
    if (!row) this.addToCache(id, undefined)
    return row && this.addToCache(id, JSON.parse(row.data) as Item)
  }

  /** The records that exist, in the order of the ids. */
  getAll(ids: readonly (string | null | undefined)[]): Item[] {
    return ids.map((id) => this.get(id)).filter((item) => item !== undefined)
  }

  first(where: Where, order?: string): Item | undefined {
    return this.list(where, { order, limit: 1 })[0]
  }

  list(where: Where = {}, { order, limit }: ListOptions = {}): Item[] {
    const key = JSON.stringify([where, order, limit])
    const cached = this.cachedLists.get(key)
    if (cached) return [...cached]
    const [condition, values] = this.condition(where)
    const tail = `WHERE ${condition} ${order ? this.orderBy(order) : ''} LIMIT ?`
    const found = this.select(tail, [...values, limit === undefined ? -1 : Math.max(limit, 0)])
    if (this.cachedListSize > RESULT_CACHE_SIZE) this.clearLists()
    this.cachedLists.set(key, found)
    // An empty result takes memory as well.
    this.cachedListSize += found.length + 10
    return [...found]
  }

  count(where: Where = {}, { sql = '1', values: sqlValues = [] }: Pick<WalkOptions<Item>, 'sql' | 'values'> = {}): number {
    const [condition, values] = this.condition(where)
    const row = this.prepare(`SELECT count(*) AS n FROM "${this.name}" WHERE ${condition} AND (${sql})`).get([...values, ...sqlValues])
    return (row as { n: number }).n
  }

  /** Records by the rest of a SELECT statement, for queries that the other methods can't express. */
  select(tail: string, values: readonly Value[] = []): Item[] {
    const rows = this.prepare(`SELECT "${this.name}"._id, "${this.name}".data FROM "${this.name}" ${tail}`).all(values) as Array<{
      _id: string
      data: string
    }>
    return rows.map(
      (row) => this.records.get(row._id) ?? this.addToCache(row._id, this.olderRecords.get(row._id) ?? (JSON.parse(row.data) as Item)),
    )
  }

  /** All records, oldest first. Reads them in batches and doesn't cache them. */
  *all(): Generator<Item> {
    for (const { data } of rowsOf(this.name)) yield JSON.parse(data) as Item
  }

  /** The records in order, read in batches as they are needed. */
  *walk({ where = {}, sql, values: sqlValues = [], order, filter }: WalkOptions<Item>, position?: Position): Generator<Item> {
    const [condition, values] = this.condition(where)
    const { columns, isDescending } = this.parseOrder(order)
    const orderColumns = columns.map((column) => `"${column}"`).join(', ')
    let after = position?.length === columns.length ? position : undefined
    for (;;) {
      ensureReadTime()
      const batch = this.select(
        `WHERE ${condition} ${sql ? `AND (${sql})` : ''} AND "${columns[0]}" IS NOT NULL
          ${after ? `AND (${orderColumns}) ${isDescending ? '<' : '>'} (${columns.map(() => '?').join(', ')})` : ''} ${this.orderBy(order)} LIMIT ${BATCH_SIZE}`,
        [...values, ...sqlValues, ...(after ?? [])],
      )
      for (const item of batch) if (!filter || filter(item)) yield item
      const last = batch.at(-1)
      if (!last || batch.length < BATCH_SIZE) return
      after = this.positionOf(last, columns)
    }
  }

  /** One page of `walk`, with the cursor of the next page. Records that are inserted in the meantime don't shift it. */
  page({ limit, cursor, ...options }: PageOptions<Item>): Page<Item> {
    const size = pageSize(limit)
    const results: Item[] = []
    for (const item of this.walk(options, readCursor(cursor))) {
      if (results.length === size) {
        const last = results.at(-1)
        return { cursor: last ? writeCursor(this.positionOf(last, this.parseOrder(options.order).columns)) : null, hasMore: true, results }
      }
      results.push(item)
    }
    return { cursor: null, hasMore: false, results }
  }

  insert(item: Omit<Item, '_id'> & { _id?: string }): Item {
    const record = { ...item, _id: item._id ?? newId() } as Item
    const names = ['_id', 'data', ...Object.keys(this.columns)]
    this.prepare(
      `INSERT INTO "${this.name}" (${names.map((name) => `"${name}"`).join(', ')}) VALUES (${names.map(() => '?').join(', ')})`,
    ).run([record._id, this.serialize(record), ...this.valuesOf(record)])
    this.noteWrite(record._id)
    this.addToCache(record._id, record)
    this.notifyWatchers(record, undefined)
    return record
  }

  /** Changes the given fields of a record. Undefined fields stay as they are. */
  update(id: string, changes: Partial<Omit<Item, '_id'>>): Item {
    const before = this.get(id)
    if (!before) throw new Error(`${this.name} has no record ${id}`)
    const defined = Object.entries(changes).filter(([, value]) => value !== undefined)
    const record = { ...before, ...Object.fromEntries(defined) }
    const isChanged = (column: string) => this.valueOf(record, column) !== this.valueOf(before, column)
    this.write(record, Object.keys(this.columns).filter(isChanged))
    this.noteWrite(id)
    this.addToCache(record._id, record)
    this.notifyWatchers(record, before)
    return record
  }

  remove(id: string) {
    const before = this.get(id)
    if (!before) return
    this.prepare(`DELETE FROM "${this.name}" WHERE _id = ?`).run([id])
    this.noteWrite(id)
    this.notifyWatchers(undefined, before)
  }

  removeWhere(where: Where) {
    for (const { _id } of this.list(where)) this.remove(_id)
  }

  private clearLists() {
    this.cachedLists.clear()
    this.cachedListSize = 0
  }

  /** Drops the record from the cache now, and again if the transaction is rolled back. */
  private noteWrite(id: string) {
    this.evict(id)
    onRollback(() => this.evict(id))
  }

  private evict(id: string) {
    this.records.delete(id)
    this.olderRecords.delete(id)
    this.clearLists()
  }

  /** Leaves out unchanged columns, because each write updates their indexes. */
  private write(record: Item, changed: string[]) {
    this.prepare(`UPDATE "${this.name}" SET ${['data', ...changed].map((name) => `"${name}" = ?`).join(', ')} WHERE _id = ?`).run([
      this.serialize(record),
      ...this.valuesOf(record, changed),
      record._id,
    ])
  }

  /** Records that already exceed the limit may still change, but not grow. */
  private serialize(record: Item): string {
    const text = JSON.stringify(record)
    const limit = MAX_LENGTHS[this.name] ?? MAX_RECORD_LENGTH
    if (text.length > limit) ensure(text.length <= JSON.stringify(this.get(record._id) ?? '').length, 'This has reached its maximum size.')
    return text
  }

  private fillColumns() {
    for (const row of rowsOf(this.name)) {
      const record = JSON.parse(row.data) as Item
      const changed = Object.keys(this.columns).filter((column) => row[column] !== bindable(this.valueOf(record, column)))
      if (changed.length > 0) this.write(record, changed)
    }
  }

  private valuesOf(record: Item, columns = Object.keys(this.columns)): Value[] {
    return columns.map((column) => this.valueOf(record, column))
  }

  watch(watcher: Watcher<Item>) {
    this.watchers.push(watcher)
  }

  private notifyWatchers(after: Item | undefined, before: Item | undefined) {
    for (const watcher of this.watchers) watcher(after, before)
    for (const watcher of allWatchers) watcher(this.name, after, before)
  }

  private addToCache<Cached extends Item | undefined>(id: string, item: Cached): Cached {
    if (this.records.size >= CACHE_SIZE) {
      this.olderRecords = this.records
      this.records = new Map()
    }
    this.records.set(id, item)
    return item
  }

  private prepare(sql: string): Statement {
    let statement = this.statements.get(sql)
    if (!statement) {
      statement = new Statement(sql)
      this.statements.set(sql, statement)
    }
    return statement
  }

  private column(name: string): string {
    if (name !== '_id' && !(name in this.columns)) throw new Error(`${this.name} has no column ${name}`)
    return `"${name}"`
  }

  private condition(where: Where): [string, Value[]] {
    const parts: string[] = []
    const values: Value[] = []
    const filters = Object.entries(where).filter(([, filter]) => filter !== undefined)
    const isSelective = filters.some(([name, filter]) => name !== 'type' && filter !== false)
    for (const [name, filter] of filters) {
      // The "+" keeps SQLite from using this column's index: so many records share the value that another index is faster.
      const column = `${filter === false || (name === 'type' && isSelective) ? '+' : ''}${this.column(name)}`
      // With a single value, SQLite can use an index for the order as well.
      const value = Array.isArray(filter) && filter.length === 1 && filter[0] !== null ? filter[0] : filter
      if (Array.isArray(value)) {
        // As one parameter, so that the statement is the same for every length and only prepared once.
        parts.push(`${column} IN (SELECT value FROM json_each(?))`)
        values.push(JSON.stringify(value))
      } else if (value === null) parts.push(`${column} IS NULL`)
      else {
        parts.push(`${column} = ?`)
        values.push(value as Value)
      }
    }
    return [parts.join(' AND ') || '1', values]
  }

  private parseOrder(order: string) {
    const isDescending = order.startsWith('-')
    const column = isDescending ? order.slice(1) : order
    this.column(column)
    return { columns: [...new Set([column, this.ties ?? column, '_id'])], isDescending }
  }

  private orderBy(order: string): string {
    const { columns, isDescending } = this.parseOrder(order)
    return `ORDER BY ${columns.map((column) => `"${column}" ${isDescending ? 'DESC' : 'ASC'}`).join(', ')}`
  }

  private positionOf(item: Item, columns: string[]): Position {
    return columns.map((column) => this.valueOf(item, column))
  }

  private valueOf(item: Item, column: string): Value {
    const source = this.columns[column] ?? column
    if (typeof source === 'function') return source(item) ?? null
    return (source.split('.').reduce<unknown>((inner, key) => (inner as Record<string, unknown> | null | undefined)?.[key], item) ??
      null) as Value
  }
}

const pageSize = (limit: number | null | undefined) => Math.min(Math.max(limit ?? DEFAULT_PAGE, 0), MAX_PAGE)

const writeCursor = (position: Position) => Buffer.from(JSON.stringify(position)).toString('base64url')

function readCursor(cursor: string | null | undefined): Position | undefined {
  if (!cursor) return undefined
  try {
    const position = JSON.parse(Buffer.from(cursor, 'base64url').toString())
    const isValid = Array.isArray(position) && position.every((value) => /string|number/.test(typeof value))
    return isValid ? (position as Position) : undefined
  } catch {
    return undefined
  }
}

/** A page of a list that is already in memory. The cursor is the id of the last record on the page. */
export function pageOf<Item extends Stored>(items: Item[], limit?: number | null, cursor?: string | null): Page<Item> {
  const size = pageSize(limit)
  const start = cursor ? items.findIndex((item) => item._id === cursor) + 1 : 0
  const results = items.slice(start, start + size)
  const hasMore = start + size < items.length
  return { cursor: hasMore ? (results.at(-1)?._id ?? cursor ?? null) : null, hasMore, results }
}
