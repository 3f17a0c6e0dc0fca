import { expect, test } from 'vitest'
import { runAsCaller } from '../http/caller'
import { FairQueue } from './FairQueue'

test("a caller with many requests doesn't delay the others", async () => {
  const served: string[] = []
  const turns = new FairQueue(2)
  const work = (caller: string) => runAsCaller(caller, () => turns.run(async () => void served.push(caller)))
  await Promise.all(['a', 'a', 'a', 'a', 'b', 'c', 'b'].map(work))
  expect(served.slice(0, 3).sort().join('')).toBe('abc')
  expect(served).toHaveLength(7)
})

test('one caller can use all slots but one, which is kept free for others', async () => {
  const served: string[] = []
  const turns = new FairQueue(3, 2)
  for (const caller of ['school', 'school', 'school', 'home']) void turns.acquire(caller).then(() => served.push(caller))
  await new Promise(setImmediate)
  expect(served).toEqual(['school', 'school', 'home'])
  turns.release('school')
  await new Promise(setImmediate)
  expect(served).toEqual(['school', 'school', 'home', 'school'])
})

test('people at one IP address take turns, and each gets their results in order', async () => {
  const served: string[] = []
  const turns = new FairQueue(1)
  const ask = async (question: string) => {
    await turns.acquire('school', false, question[0])
    served.push(question)
    setImmediate(() => turns.release('school'))
  }
  const first = ['a1', 'a2', 'a3', 'a4', 'a5', 'b1'].map(ask)
  await first[2]
  await Promise.all([...first, ask('a6'), ask('c1')])
  expect(served).toEqual(['a1', 'a2', 'b1', 'a3', 'c1', 'a4', 'a5', 'a6'])
})

test("a visitor doesn't wait for 500 requests of another visitor at the same IP address", async () => {
  const served: string[] = []
  const turns = new FairQueue(1)
  const ask = async (question: string, person?: string) => {
    await turns.acquire('school', false, person)
    served.push(question)
    setImmediate(() => turns.release('school'))
  }
  await Promise.all([...Array.from({ length: 500 }, () => ask('much')), ask('anna', 'anna'), ask('page')])
  expect(served.slice(0, 3).sort()).toEqual(['anna', 'much', 'page'])
})
