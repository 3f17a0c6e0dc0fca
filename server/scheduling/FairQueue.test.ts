import { expect, test } from 'vitest'
import { runAsCaller } from '../http/caller'
import { FairQueue, type QueuedTask } from './FairQueue'

test("a caller with many requests doesn't delay the others", async () => {
  const served: string[] = []
  const queue = new FairQueue(2)
  const run = (caller: string) => runAsCaller(caller, () => queue.run(async () => void served.push(caller)))
  await Promise.all(['a', 'a', 'a', 'a', 'b', 'c', 'b'].map(run))
  expect(served.slice(0, 3).sort().join('')).toBe('abc')
  expect(served).toHaveLength(7)
})

test('one caller can use all slots but one, which is kept free for others', async () => {
  const served: string[] = []
  const queue = new FairQueue(3, 2)
  for (const caller of ['school', 'school', 'school', 'home']) void queue.acquire(caller).then(() => served.push(caller))
  await new Promise(setImmediate)
  expect(served).toEqual(['school', 'school', 'home'])
  queue.release('school')
  await new Promise(setImmediate)
  expect(served).toEqual(['school', 'school', 'home', 'school'])
})

test('people at one IP address take turns, and the requests of each run in order', async () => {
  const served: string[] = []
  const queue = new FairQueue(1)
  const request = async (name: string) => {
    await queue.acquire('school', false, name[0])
    served.push(name)
    setImmediate(() => queue.release('school'))
  }
  const first = ['a1', 'a2', 'a3', 'a4', 'a5', 'b1'].map(request)
  await first[2]
  await Promise.all([...first, request('a6'), request('c1')])
  expect(served).toEqual(['a1', 'a2', 'b1', 'a3', 'c1', 'a4', 'a5', 'a6'])
})

test("a visitor doesn't wait for 500 requests of another visitor at the same IP address", async () => {
  const served: string[] = []
  const queue = new FairQueue(1)
  const request = async (name: string, person?: string) => {
    await queue.acquire('school', false, person)
    served.push(name)
    setImmediate(() => queue.release('school'))
  }
  await Promise.all([...Array.from({ length: 500 }, () => request('flood')), request('anna', 'anna'), request('page')])
  expect(served.slice(0, 3).sort()).toEqual(['anna', 'flood', 'page'])
})

test("a visitor doesn't wait for the long queries of another visitor at the same IP address", async () => {
  const served: string[] = []
  const queue = new FairQueue(1)
  const runBatches = async (name: string, count: number) => {
    for (let batch = 0; batch < count; batch++) {
      await queue.acquire('school', batch > 0)
      served.push(name)
      setImmediate(() => queue.release('school'))
    }
  }
  const long = ['long', 'longer'].map((name) => runBatches(name, 5))
  await new Promise(setImmediate)
  await new Promise(setImmediate)
  await runBatches('short', 1)
  expect(served.length).toBeLessThan(5)
  await Promise.all(long)
})

test('a queued task that its client has abandoned is skipped', async () => {
  const queue = new FairQueue(1)
  await queue.acquire('anna')
  const served: string[] = []
  const tasks = ['first', 'second', 'third'].map((name) => {
    const task: QueuedTask = {}
    queue.acquire('anna', false, name === 'second' ? undefined : 'anna', task).then(() => served.push(name))
    return task
  })
  for (const task of tasks.slice(0, 2)) task.resume = undefined
  queue.release('anna')
  await new Promise(setImmediate)
  expect(served).toEqual(['third'])
})
