import { expect, test, vi } from 'vitest'
import { asCaller } from './http/caller'
import { Turns } from './turns'

test('whoever asks much at once lets the others in between', async () => {
  const served: string[] = []
  const turns = new Turns(2)
  const work = (caller: string) => asCaller(caller, () => turns.run(async () => void served.push(caller)))
  await Promise.all(['a', 'a', 'a', 'a', 'b', 'c', 'b'].map(work))
  expect(served.slice(0, 3).sort().join('')).toBe('abc')
  expect(served).toHaveLength(7)
})

test('some long things make a caller busy, and many short ones of the same time don’t', async () => {
  let now = 0
  const clock = vi.spyOn(performance, 'now').mockImplementation(() => now)
  const turns = new Turns(1)
  for (const [caller, times, time] of [
    ['short', 400, 10],
    ['long', 8, 500],
  ] as const)
    for (let done = 0; done < times; done++) {
      await turns.take(caller)
      now += time
      turns.giveBack(caller)
    }
  expect(['short', 'long'].map(turns.isBusy)).toEqual([false, true])
  clock.mockRestore()
})
