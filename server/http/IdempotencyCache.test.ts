import type { ExecutionResult } from 'graphql'
import { expect, it, vi } from 'vitest'
import { IdempotencyCache } from './IdempotencyCache'

it('a retry with the same key, user and variables gets the first result, and a failed request can be repeated', async () => {
  const answers = new IdempotencyCache<ExecutionResult>()
  let made = 0
  const make = async () => ({ data: { made: ++made } })
  const ask = async (user: string | undefined, key?: string, text = 'Hello') => (await answers.run(user, key, { text }, make)).data?.made

  expect(await Promise.all([ask('ada', 'k'), ask('ada', 'k')])).toEqual([1, 1])
  expect(await ask('ada', 'k')).toBe(1)
  expect([await ask('ben', 'k'), await ask('ada', 'other'), await ask('ada'), await ask('ada', 'k', 'Good night')]).toEqual([2, 3, 4, 5])
  // Visitors who sign up.
  expect([await ask(undefined, 'k'), await ask(undefined, 'k'), await ask(undefined, 'other'), await ask(undefined)]).toEqual([6, 6, 7, 8])

  const refused = { errors: [] }
  expect(await answers.run('ada', 'late', {}, async () => refused)).toBe(refused)
  expect(await ask('ada', 'late')).toBe(9)
})

it("the cache drops the oldest results when a user's share is full", async () => {
  vi.useFakeTimers()
  const answers = new IdempotencyCache<ExecutionResult>()
  let made = 0
  const make = async () => ({ data: { made: ++made, letters: 'x'.repeat(300_000) } })
  for (const key of ['first', 'second', 'third', 'fourth']) await answers.run('ada', key, {}, make)
  expect([(await answers.run('ada', 'fourth', {}, make)).data?.made, (await answers.run('ada', 'first', {}, make)).data?.made]).toEqual([
    4, 5,
  ])
  // A remaining timer would keep the removed result in memory.
  expect(vi.getTimerCount()).toBe(3)
  vi.useRealTimers()
})
