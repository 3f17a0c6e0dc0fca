import { expect, test, vi } from 'vitest'
import { Load } from './held'

vi.mock(import('node:os'), async (load) => ({ ...(await load()), totalmem: () => 400_000_000 }))

test('who takes most gives way: the eldest of what is as large as the rest', () => {
  const gone: string[] = []
  const keep = (who: string, name: string, bytes: number) => {
    const load = new Load(who, () => gone.push(name))
    load.add(bytes)
    return load
  }
  keep('school', 'page that listens', 50_000)
  for (let time = 0; time < 60; time++) keep('school', `flood ${time}`, 1_000_000)
  const film = keep('anna', 'film', 30_000_000)
  expect(gone).toEqual([])
  for (let time = 60; time < 66; time++) keep('school', `flood ${time}`, 1_000_000)
  expect(gone).toEqual(['flood 0', 'flood 1', 'flood 2'])

  // There is no room for everybody's.
  keep('ben', 'his', 20_000_000)
  expect(gone).toHaveLength(17)
  film.end()
  keep('ben', 'another', 20_000_000)
  expect([gone.length, gone.includes('page that listens')]).toEqual([17, false])
})
