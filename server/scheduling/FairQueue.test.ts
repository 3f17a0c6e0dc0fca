import { expect, test } from 'vitest'
import { runAsCaller } from '../http/caller'
import { FairQueue } from './FairQueue'

test('whoever asks much at once lets the others in between', async () => {
  const served: string[] = []
  const turns = new FairQueue(2)
  const work = (caller: string) => runAsCaller(caller, () => turns.run(async () => void served.push(caller)))
  await Promise.all(['a', 'a', 'a', 'a', 'b', 'c', 'b'].map(work))
  expect(served.slice(0, 3).sort().join('')).toBe('abc')
  expect(served).toHaveLength(7)
})

test('a school has all turns but one, which is there for others', async () => {
  const served: string[] = []
  const turns = new FairQueue(3, 2)
  for (const caller of ['school', 'school', 'school', 'home']) void turns.acquire(caller).then(() => served.push(caller))
  await new Promise(setImmediate)
  expect(served).toEqual(['school', 'school', 'home'])
  turns.release('school')
  await new Promise(setImmediate)
  expect(served).toEqual(['school', 'school', 'home', 'school'])
})

test('whoever asks much at a school lets the others there in between, and has his answers in order', async () => {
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

test('a visitor waits for nobody who has asked five hundred things at the same place', async () => {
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
