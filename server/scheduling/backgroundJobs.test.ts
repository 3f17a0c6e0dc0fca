import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { beforeEach, expect, test } from 'vitest'
import { Context } from '../api/context'
import { openDatabase, Statement, transaction } from '../store/database'
import { defineJob, runJobs } from './backgroundJobs'
import { backgroundQueue } from './FairQueue'

const everybody = Array.from({ length: 300 }, (_, index) => `person-${index}`)
let told: string[]
let isSlow: boolean

const tell = defineJob('greeting', ({ words }: { words: string }, id) => {
  const end = performance.now() + (isSlow ? 1 : 0)
  while (performance.now() < end);
  if (id === 'person-100') throw new Error('He has moved.')
  told.push(`${words} ${id}`)
})

beforeEach(() => {
  openDatabase(':memory:')
  told = []
  isSlow = false
})

const expected = (words: string) => everybody.filter((id) => id !== 'person-100').map((id) => `${words} ${id}`)

test('a job handles each recipient once, in batches between which requests are answered', async () => {
  isSlow = true
  let turns = 0
  const answer = setInterval(() => turns++, 1)
  transaction(() => tell({ words: 'Hello' }, everybody))
  // Subscribers get their updates while the job is running.
  for (let times = 0; times < 3; times++) await new Context(undefined, undefined, 'listens', backgroundQueue).waitForTurn()
  expect(told.length).toBeLessThan(50)
  await expect.poll(() => told.length, { timeout: 10_000 }).toBe(299)
  clearInterval(answer)
  expect(told).toEqual(expected('Hello'))
  expect(turns).toBeGreaterThan(10)
})

test('an interrupted job continues after a restart, and a rolled-back transaction starts none', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'errands-'))
  const stopped = join(folder, 'stopped.db')
  expect(() =>
    transaction(() => {
      tell({ words: 'Never' }, everybody)
      throw new Error('Taken back')
    }),
  ).toThrow('Taken back')
  told = []
  transaction(() => tell({ words: 'Hello' }, everybody))
  const before = told.length
  // A copy of the database as a crash would leave it.
  new Statement('VACUUM INTO ?').run([stopped])
  await expect.poll(() => told.length).toBe(299)
  told = []
  openDatabase(stopped)
  await runJobs()
  expect(told).toEqual(expected('Hello').slice(before))
  openDatabase(':memory:')
  rmSync(folder, { recursive: true })
})
