import { expect, test, vi } from 'vitest'
import { ConnectionMemory } from './memoryQuota'

vi.mock(import('node:os'), async (load) => ({ ...(await load()), totalmem: () => 400_000_000 }))

test('when the memory quota is exceeded, the connection that has been idle longest is closed among the large ones', () => {
  const gone: string[] = []
  const keep = (who: string, name: string, bytes: number) => {
    const load = new ConnectionMemory(who, () => gone.push(name))
    load.add(bytes)
    return load
  }
  keep('school', 'page that listens', 50_000)
  const slow = keep('school', 'picture over a slow line', 1_000_000)
  for (let time = 1; time < 60; time++) keep('school', `flood ${time}`, 1_000_000)
  const video = keep('anna', 'film', 30_000_000)
  expect(gone).toEqual([])
  slow.add(0)
  for (let time = 60; time < 66; time++) keep('school', `flood ${time}`, 1_000_000)
  expect(gone).toEqual(['flood 1', 'flood 2', 'flood 3'])

  // This exceeds the limit for all clients together.
  keep('ben', 'his', 20_000_000)
  expect(gone).toHaveLength(17)
  video.release()
  keep('ben', 'another', 20_000_000)
  expect([gone.length, gone.includes('page that listens')]).toEqual([17, false])
})
