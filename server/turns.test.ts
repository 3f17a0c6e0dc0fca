import { expect, test } from 'vitest'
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
