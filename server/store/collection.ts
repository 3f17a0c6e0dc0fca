import { randomBytes } from 'node:crypto'
import type { Statement } from 'libsql'
import { db, onRollback, withDatabase } from './database'

export interface Stored {
  _id: string
}

type Value = string | number | boolean | null
/** A list of values means any of them. */
export type Where = Record<string, Value | undefined | readonly Value[]>

export interface ListOptions {
  /** A column, with "-" in front for the highest first. Equal values are ordered by `_id`. */
  order?: string
  limit?: number
  offset?: number
}

export interface PageOptions<Item> {
  where?: Where
  /** A condition in SQL beside `where`, with its values. */
  sql?: string
  values?: Value[]
  order: string
  limit?: number | null
  cursor?: string | null
  /** What the database can't decide, such as who may see the record. */
  keep?: (item: Item) => boolean
}

export interface Page<Item> {
  cursor: string | null
  hasMore: boolean
  results: Item[]
}

export const DEFAULT_PAGE = 10
const MAX_PAGE = 200
const KEPT = 20_000

export const newId = () => randomBytes(12).toString('hex')

/**
 * Records of one kind, stored as JSON beside the columns that they are found by. A column is a path into
 * the record ("date.publish"). A record that was read stays in memory and is never changed in place:
 * `update` writes a new one.
 */
export class Collection<Item extends Stored> {
  private readonly kept = new Map<string, Item>()
  private statements = new Map<string, Statement>()
  private readonly columns: Record<string, string>

  constructor(
    readonly name: string,
    columns: Record<string, string>,
    /** Columns that are searched together; each column also has an index of its own. */
    indexes: string[][] = [],
  ) {
    this.columns = columns
    const define = Object.entries(columns).map(
      ([column, path]) => `, "${column}" GENERATED ALWAYS AS (json_extract(data, '$.${path}')) VIRTUAL`,
    )
    withDatabase(
      (database) => {
        database.exec(`CREATE TABLE IF NOT EXISTS "${name}" (_id TEXT PRIMARY KEY, data TEXT NOT NULL${define.join('')}) WITHOUT ROWID`)
        const known = new Set(
          database
            .prepare(`PRAGMA table_xinfo("${name}")`)
            .all()
            .map((column) => (column as { name: string }).name),
        )
        for (const [column, path] of Object.entries(columns))
          if (!known.has(column))
            database.exec(`ALTER TABLE "${name}" ADD COLUMN "${column}" GENERATED ALWAYS AS (json_extract(data, '$.${path}')) VIRTUAL`)
        for (const index of [...Object.keys(columns).map((column) => [column]), ...indexes])
          database.exec(
            `CREATE INDEX IF NOT EXISTS "${name} ${index.join(' ')}" ON "${name}" (${index.map((column) => `"${column}"`).join(', ')}, _id)`,
          )
      },
      () => {
        this.kept.clear()
        this.statements = new Map()
      },
    )
  }

  get(id: string | null | undefined): Item | undefined {
    if (!id) return undefined
    const known = this.kept.get(id)
    if (known) return known
    const row = this.prepare(`SELECT data FROM "${this.name}" WHERE _id = ?`).get(id) as { data: string } | undefined
    return row && this.keep(JSON.parse(row.data) as Item)
  }

  /** The records that still exist, in the order of their ids. */
  getAll(ids: readonly (string | null | undefined)[]): Item[] {
    return ids.map((id) => this.get(id)).filter((item) => item !== undefined)
  }

  first(where: Where, order?: string): Item | undefined {
    return this.list(where, { order, limit: 1 })[0]
  }

  list(where: Where = {}, { order, limit, offset }: ListOptions = {}): Item[] {
    const [condition, values] = this.condition(where)
    const tail = `${condition} ${order ? this.orderBy(order) : ''} LIMIT ? OFFSET ?`
    return this.select(`WHERE ${tail}`, [...values, limit ?? -1, offset ?? 0])
  }

  count(where: Where = {}): number {
    const [condition, values] = this.condition(where)
    return (this.prepare(`SELECT count(*) AS n FROM "${this.name}" WHERE ${condition}`).get(...values) as { n: number }).n
  }

  /** Records by the rest of a SELECT statement, for what the other calls can't say. */
  select(tail: string, values: readonly Value[] = []): Item[] {
    const rows = this.prepare(`SELECT "${this.name}"._id, "${this.name}".data FROM "${this.name}" ${tail}`).all(...values) as Array<{
      _id: string
      data: string
    }>
    return rows.map((row) => this.kept.get(row._id) ?? this.keep(JSON.parse(row.data) as Item))
  }

  /** One page of the records that have the column of `order`, and where the next page starts. New records in front don't shift it. */
  page({ where = {}, sql, values: sqlValues = [], order, limit, cursor, keep }: PageOptions<Item>): Page<Item> {
    const size = Math.min(Math.max(limit ?? DEFAULT_PAGE, 0), MAX_PAGE)
    const [condition, values] = this.condition(where)
    const results: Item[] = []
    let position = readCursor(cursor)
    const { column, down } = this.parseOrder(order)
    const compare = down ? '<' : '>'
    for (;;) {
      const after = position ? `AND ("${column}", _id) ${compare} (?, ?)` : ''
      const batch = this.select(
        `WHERE ${condition} ${sql ? `AND (${sql})` : ''} AND "${column}" IS NOT NULL ${after} ${this.orderBy(order)} LIMIT ?`,
        [...values, ...sqlValues, ...(position ?? []), size + 1],
      )
      for (const item of batch) {
        if (keep && !keep(item)) {
          position = this.positionOf(item, column)
          continue
        }
        if (results.length === size) return { cursor: position ? writeCursor(position) : null, hasMore: true, results }
        results.push(item)
        position = this.positionOf(item, column)
      }
      if (batch.length <= size) return { cursor: null, hasMore: false, results }
    }
  }

  insert(item: Omit<Item, '_id'> & { _id?: string }): Item {
    const record = { ...item, _id: item._id ?? newId() } as Item
    this.prepare(`INSERT INTO "${this.name}" (_id, data) VALUES (?, ?)`).run(record._id, JSON.stringify(record))
    onRollback(() => this.kept.delete(record._id))
    return this.keep(record)
  }

  /** Lays the changes over the record: a member that is undefined stays as it is. */
  update(id: string, changes: Partial<Omit<Item, '_id'>>): Item {
    const before = this.get(id)
    if (!before) throw new Error(`${this.name} has no record ${id}`)
    const given = Object.entries(changes).filter(([, value]) => value !== undefined)
    const record = { ...before, ...Object.fromEntries(given) }
    this.prepare(`UPDATE "${this.name}" SET data = ? WHERE _id = ?`).run(JSON.stringify(record), id)
    onRollback(() => this.kept.delete(id))
    return this.keep(record)
  }

  remove(id: string) {
    this.prepare(`DELETE FROM "${this.name}" WHERE _id = ?`).run(id)
    this.kept.delete(id)
  }

  removeWhere(where: Where) {
    for (const { _id } of this.list(where)) this.remove(_id)
  }

  private keep(item: Item): Item {
    if (this.kept.size >= KEPT) this.kept.delete(this.kept.keys().next().value as string)
    this.kept.set(item._id, item)
    return item
  }

  private prepare(sql: string): Statement {
    let statement = this.statements.get(sql)
    if (!statement) {
      statement = db().prepare(sql)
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
    for (const [name, value] of Object.entries(where)) {
      if (value === undefined) continue
      const column = this.column(name)
      if (Array.isArray(value)) {
        // One text whatever the length of the list, so that its statement is prepared once.
        parts.push(`${column} IN (SELECT value FROM json_each(?))`)
        values.push(JSON.stringify(value))
      } else if (value === null) parts.push(`${column} IS NULL`)
      else {
        parts.push(`${column} = ?`)
        values.push(typeof value === 'boolean' ? Number(value) : (value as Value))
      }
    }
    return [parts.join(' AND ') || '1', values]
  }

  private parseOrder(order: string) {
    const down = order.startsWith('-')
    const column = down ? order.slice(1) : order
    this.column(column)
    return { column, down }
  }

  private orderBy(order: string): string {
    const { column, down } = this.parseOrder(order)
    return `ORDER BY "${column}" ${down ? 'DESC' : 'ASC'}, _id ${down ? 'DESC' : 'ASC'}`
  }

  private positionOf(item: Item, column: string): [Value, string] {
    const value = (this.columns[column] ?? column)
      .split('.')
      .reduce<unknown>((inner, key) => (inner as Record<string, unknown> | null | undefined)?.[key], item)
    return [value as Value, item._id]
  }
}

const writeCursor = (position: [Value, string]) => Buffer.from(JSON.stringify(position)).toString('base64url')

function readCursor(cursor: string | null | undefined): [Value, string] | undefined {
  if (!cursor) return undefined
  try {
    const position = JSON.parse(Buffer.from(cursor, 'base64url').toString())
    return Array.isArray(position) && position.length === 2 && typeof position[1] === 'string' ? (position as [Value, string]) : undefined
  } catch {
    return undefined
  }
}

/** A page of a list that was computed as a whole; the cursor is the last record shown. */
export function pageOf<Item extends Stored>(items: Item[], limit?: number | null, cursor?: string | null): Page<Item> {
  const size = Math.min(Math.max(limit ?? DEFAULT_PAGE, 0), MAX_PAGE)
  const start = cursor ? items.findIndex((item) => item._id === cursor) + 1 : 0
  const results = items.slice(start, start + size)
  const hasMore = start + size < items.length
  return { cursor: hasMore ? (results.at(-1)?._id ?? cursor ?? null) : null, hasMore, results }
}
