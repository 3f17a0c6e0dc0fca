import { once } from 'node:events'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { Worker } from 'node:worker_threads'
import { beforeEach, expect, test, vi } from 'vitest'
import './records'
import { Collection, type Stored } from './collection'
import '../notification/levels'
import { afterCommit, closeDatabase, db, openDatabase, transaction } from './database'

interface Note extends Stored {
  text: string
  at?: { day: number }
  hidden?: boolean | null
}
const notes = new Collection<Note>('notes', { text: 'text', day: 'at.day', hidden: 'hidden' })

beforeEach(() => openDatabase(':memory:'))

test('a collection finds records by value, list of values, null and boolean', () => {
  for (const [text, hidden] of [
    ['a', true],
    ['b', false],
    ['c', null],
  ] as const)
    notes.insert({ text, hidden })
  const texts = (where: object) => notes.list(where as never, { order: 'text' }).map((note) => note.text)
  expect(texts({ text: ['a', 'c', 'x'] })).toEqual(['a', 'c'])
  expect(texts({ hidden: true })).toEqual(['a'])
  expect(texts({ hidden: null })).toEqual(['c'])
  expect(texts({ text: undefined })).toEqual(['a', 'b', 'c'])
  expect(texts({ text: [] })).toEqual([])
  expect(notes.list({}, { limit: -1 })).toEqual([])
})

test('paging returns every record once, although others are inserted and some are filtered out', () => {
  for (let day = 0; day < 25; day++) notes.insert({ text: String(day), at: { day: day % 5 } })
  const seen: string[] = []
  let cursor: string | null = null
  do {
    const page = notes.page({ order: '-day', limit: 4, cursor, filter: (note) => note.text !== '7' })
    expect(page.results.length === 4 || !page.hasMore).toBe(true)
    seen.push(...page.results.map((note) => note.text))
    notes.insert({ text: 'new', at: { day: 9 } })
    cursor = page.cursor
  } while (cursor)
  expect(seen).toHaveLength(24)
  expect(new Set(seen).size).toBe(24)
})

test('database queries ignore invalid cursors, and reject values of unsupported types', () => {
  notes.insert({ text: 'a\0b', at: { day: 1 } })
  const first = notes.page({ order: 'day' })
  for (const position of [[true, 'x'], [null, 'x'], [{}, 'x'], [[1], 'x'], ['x'], 7, null])
    expect(notes.page({ order: 'day', cursor: Buffer.from(JSON.stringify(position)).toString('base64url') })).toEqual(first)
  expect(notes.page({ order: 'day', cursor: 'nonsense' })).toEqual(first)
  expect(notes.first({ text: 'a' })).toBeUndefined()
  expect(notes.first({ text: 'a\0b' })).toBe(first.results[0])
  expect(() => notes.first({ text: { a: 1 } as never })).toThrow('type object')
})

test('a failed transaction undoes writes and cached records, and skips its after-commit callbacks', () => {
  const note = notes.insert({ text: 'before' })
  const removed = notes.insert({ text: 'still here' })
  expect(notes.get('new')).toBeUndefined()
  const calls: string[] = []
  expect(() =>
    transaction(() => {
      notes.update(note._id, { text: 'after' })
      notes.insert({ _id: 'new', text: 'new' })
      notes.remove(removed._id)
      expect([notes.get('new')?.text, notes.get(removed._id)]).toEqual(['new', undefined])
      afterCommit(() => calls.push('called'))
      throw new Error('no')
    }),
  ).toThrow('no')
  expect(notes.get(note._id)?.text).toBe('before')
  expect(notes.get(removed._id)?.text).toBe('still here')
  expect(notes.get('new')).toBeUndefined()
  expect(calls).toEqual([])
})

test('a write waits while another connection briefly locks the database', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'locked-'))
  const file = join(folder, 'a.db')
  openDatabase(file)
  const locker = `const [{ parentPort, workerData }, Database] = [require('node:worker_threads'), require('libsql')]
    const database = new Database(workerData)
    database.exec('BEGIN IMMEDIATE')
    parentPort.postMessage('locked')
    setTimeout(() => database.exec('COMMIT'), 200)`
  await once(new Worker(locker, { eval: true, workerData: file }), 'message')
  transaction(() => notes.insert({ text: 'a' }))
  expect(notes.count()).toBe(1)
  closeDatabase()
  rmSync(folder, { recursive: true })
})

test('an asynchronous transaction is rejected and writes nothing', () => {
  expect(() => transaction(async () => notes.insert({ text: 'half' }))).toThrow('must be synchronous')
  expect(notes.list({})).toEqual([])
})

test.each([
  ['was written by an earlier release', "UPDATE notes SET text = 'old'; PRAGMA user_version = 1"],
  ['was derived from another field', "UPDATE notes SET text = 'old'; UPDATE columnSources SET source = 'title'"],
  ['did not exist', 'DROP INDEX "notes text"; ALTER TABLE notes DROP COLUMN text; DROP TABLE columnSources'],
])('when the database opens, it fills a column that %s', (_, sql) => {
  vi.spyOn(console, 'log').mockImplementation(() => {})
  const folder = mkdtempSync(join(tmpdir(), 'notes-'))
  openDatabase(join(folder, 'a.db'))
  for (let count = 0; count < 1200; count++) notes.insert({ text: 'new' })
  db().exec(sql)
  openDatabase(join(folder, 'a.db'))
  expect(notes.count({ text: 'new' })).toBe(1200)
  closeDatabase()
  rmSync(folder, { recursive: true })
})
