import type { ExecutionResult } from 'graphql'
import { afterEach, expect, it, vi } from 'vitest'
import { IdempotencyCache } from './IdempotencyCache'

afterEach(() => void vi.useRealTimers())

it('a retry with the same key, user and variables gets the first result, and a failed request can be repeated', async () => {
  const cache = new IdempotencyCache<ExecutionResult>()
  let count = 0
  const execute = async () => ({ data: { count: ++count } })
  const send = async (user: string | undefined, key?: string, text = 'Hello') => (await cache.run(user, key, { text }, execute)).data?.count

  expect(await Promise.all([send('ada', 'k'), send('ada', 'k')])).toEqual([1, 1])
  expect(await send('ada', 'k')).toBe(1)
  expect([await send('ben', 'k'), await send('ada', 'other'), await send('ada'), await send('ada', 'k', 'Good night')]).toEqual([
    2, 3, 4, 5,
  ])
  // Requests of visitors, who have no id.
  expect([await send(undefined, 'k'), await send(undefined, 'k'), await send(undefined, 'other'), await send(undefined)]).toEqual([
    6, 6, 7, 8,
  ])

  const failed = { errors: [] }
  expect(await cache.run('ada', 'late', {}, async () => failed)).toBe(failed)
  expect(await send('ada', 'late')).toBe(9)
})

it("the idempotency cache drops a user's oldest results when their quota is used up, but none that is still pending", async () => {
  vi.useFakeTimers()
  const cache = new IdempotencyCache<ExecutionResult>()
  let count = 0
  const execute = async () => ({ data: { count: ++count, text: 'x'.repeat(300_000) } })
  const send = async (key: string) => (await cache.run('ada', key, {}, execute)).data?.count
  let finish = (_: ExecutionResult) => {}
  const startSlow = () => cache.run('ada', 'slow', {}, () => new Promise((resolve) => (finish = resolve)))
  const slow = startSlow()
  for (const key of ['first', 'second', 'third', 'fourth']) await send(key)
  expect([await send('fourth'), await send('first')]).toEqual([4, 5])
  // A remaining timer would keep the removed result in memory.
  expect(vi.getTimerCount()).toBe(3)
  const retried = startSlow()
  finish({ data: { count: 0 } })
  expect(await retried).toEqual(await slow)
})

it('the idempotency cache stays fast when a client keeps sending new keys', async () => {
  const cache = new IdempotencyCache<ExecutionResult>()
  const sendMany = async (from: number) => {
    const start = process.cpuUsage().user
    for (let key = from; key < from + 10_000; key++) await cache.run(undefined, `${key}`, {}, async () => ({ data: {} }))
    return process.cpuUsage().user - start
  }
  const first = await sendMany(0)
  await sendMany(10_000)
  await sendMany(20_000)
  await sendMany(30_000)
  expect(await sendMany(40_000)).toBeLessThan(5 * first)
})
