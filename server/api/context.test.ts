import { setImmediate } from 'node:timers/promises'
import { beforeAll, expect, test } from 'vitest'
import { backgroundQueue } from '../scheduling/FairQueue'
import { openDatabase } from '../store/database'
import { Context } from './context'

beforeAll(() => openDatabase(':memory:'))

function spend(milliseconds: number) {
  const end = performance.now() + milliseconds
  while (performance.now() < end);
}

test('other queries run while a long list is resolved, and the list stays complete and in order', async () => {
  const items = Array.from({ length: 10 }, (_, number) => number)
  const served: unknown[] = []
  const long = new Context(undefined, undefined, 'long')
  await long.waitForTurn()
  const other = new Context(undefined, undefined, 'other').waitForTurn().then(() => served.push('other'))
  const work = (item: number) => {
    spend(3)
    served.push(item)
  }
  await Promise.all(Array.from(long.inBatches(items), (item) => (item instanceof Promise ? item.then(work) : work(item))))
  await other
  expect(served.filter((each) => each !== 'other')).toEqual(items)
  expect(served.indexOf('other')).toBeLessThan(5)
})

test('subscribers are served one after the other, without delaying queries', async () => {
  // On a busy machine the previous test may still hold its turn in the queue.
  await new Context(undefined, undefined, 'before').waitForTurn()
  await setImmediate()
  const served: string[] = []
  const resolveEvent = async (name: string) => {
    const context = new Context(undefined, undefined, name, backgroundQueue)
    await context.waitForTurn()
    for (const item of context.inBatches([1, 2, 3])) {
      await item
      spend(6)
      served.push(name)
    }
  }
  const all = Promise.all(['a', 'b', 'c'].map(resolveEvent))
  await new Context(undefined, undefined, 'query').waitForTurn()
  expect(served.length).toBeLessThan(3)
  await all
  expect(served.join('')).toBe('aaabbbccc')
})

test('a query stops when its client has closed the connection', async () => {
  const context = new Context(undefined, undefined, 'caller')
  context.hasDisconnected = () => true
  await context.waitForTurn()
  expect(context.budget.isSpent).toBe(false)
  for (const item of context.inBatches([1, 2, 3])) {
    await item
    spend(11)
  }
  expect(context.budget.isSpent).toBe(true)
})
