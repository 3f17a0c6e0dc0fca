import { expect, test, vi } from 'vitest'
import { ConnectionMemory } from './memoryQuota'

vi.mock(import('node:os'), async (load) => ({ ...(await load()), totalmem: () => 400_000_000 }))

test('when the memory quota is exceeded, the large connection that has been idle longest is closed', () => {
  const closed: string[] = []
  const connect = (client: string, name: string, bytes: number) => {
    const connection = new ConnectionMemory(client, () => closed.push(name))
    connection.add(bytes)
    return connection
  }
  connect('school', 'small page', 50_000)
  const slow = connect('school', 'picture over a slow line', 1_000_000)
  for (let count = 1; count < 60; count++) connect('school', `flood ${count}`, 1_000_000)
  const video = connect('anna', 'video', 30_000_000)
  expect(closed).toEqual([])
  slow.add(0)
  for (let count = 60; count < 66; count++) connect('school', `flood ${count}`, 1_000_000)
  expect(closed).toEqual(['flood 1', 'flood 2', 'flood 3'])

  // This exceeds the limit for all clients together.
  connect('ben', 'large download', 20_000_000)
  expect(closed).toHaveLength(17)
  video.release()
  connect('ben', 'another', 20_000_000)
  expect([closed.length, closed.includes('small page')]).toEqual([17, false])
})
