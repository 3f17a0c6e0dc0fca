import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { beforeEach, expect, test } from 'vitest'
import { Context } from '../api/context'
import { openDatabase, Statement, transaction } from '../store/database'
import { defineJob, runJobs } from './backgroundJobs'
import { backgroundQueue } from './FairQueue'

const everybody = Array.from({ length: 300 }, (_, index) => `person-${index}`)
let greeted: string[]
let isSlow: boolean

const greet = defineJob('greeting', ({ text }: { text: string }, id) => {
  const end = performance.now() + (isSlow ? 1 : 0)
  while (performance.now() < end);
  if (id === 'person-100') throw new Error('Failed on purpose')
  greeted.push(`${text} ${id}`)
})

beforeEach(() => {
  openDatabase(':memory:')
  greeted = []
  isSlow = false
})

const expected = (text: string) => everybody.filter((id) => id !== 'person-100').map((id) => `${text} ${id}`)

test('a background job handles each recipient once, in batches between which requests are answered', async () => {
  isSlow = true
  let ticks = 0
  const timer = setInterval(() => ticks++, 1)
  transaction(() => greet({ text: 'Hello' }, everybody))
  // Subscribers get their updates while the job is running.
  for (let times = 0; times < 3; times++) await new Context(undefined, undefined, 'subscriber', backgroundQueue).waitForTurn()
  expect(greeted.length).toBeLessThan(50)
  await expect.poll(() => greeted.length, { timeout: 10_000 }).toBe(299)
  clearInterval(timer)
  expect(greeted).toEqual(expected('Hello'))
  expect(ticks).toBeGreaterThan(10)
})

test('an interrupted background job continues after a restart, and a rolled-back transaction starts no job', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'jobs-'))
  const stopped = join(folder, 'stopped.db')
  expect(() =>
    transaction(() => {
      greet({ text: 'Never' }, everybody)
      throw new Error('Rolled back')
    }),
  ).toThrow('Rolled back')
  greeted = []
  transaction(() => greet({ text: 'Hello' }, everybody))
  const before = greeted.length
  // A copy of the database as a crash would leave it.
  new Statement('VACUUM INTO ?').run([stopped])
  await expect.poll(() => greeted.length).toBe(299)
  greeted = []
  openDatabase(stopped)
  await runJobs()
  expect(greeted).toEqual(expected('Hello').slice(before))
  openDatabase(':memory:')
  rmSync(folder, { recursive: true })
})
