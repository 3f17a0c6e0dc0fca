import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { openPost } from '../delivery'
import { letter, sendMail } from '../outbox'
import { users } from '../records'
import { settings } from '../settings'
import { openDatabase } from '../store/database'
import { serve } from './server'

let server: Awaited<ReturnType<typeof serve>>
beforeAll(async () => {
  openDatabase(':memory:')
  users.insert({ type: 'normal', profile: {}, created: 0 })
  settings.dataFolder = await mkdtemp(join(tmpdir(), 'health-'))
  server = await serve(0)
})
afterAll(async () => {
  vi.useRealTimers()
  await server.stop()
  await rm(settings.dataFolder, { recursive: true, force: true })
})

/** An answer holds for a while. */
async function health() {
  vi.advanceTimersByTime(10_000)
  const response = await fetch(`http://localhost:${server.port}/health`)
  return [response.status, await response.text()]
}

test('whoever watches over the server hears what is wrong, and when it no longer is', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  vi.useFakeTimers({ toFake: ['Date', 'setTimeout'], now: Date.now() })
  expect(await health()).toEqual([200, 'All well'])

  const { dataFolder } = settings
  settings.dataFolder = join(dataFolder, 'gone')
  expect(await health()).toEqual([503, 'The disk is full or takes no files.'])
  settings.dataFolder = dataFolder

  // Nobody listens there.
  settings.mail = { url: new URL('smtp://127.0.0.1:9'), from: 'post@mill.example' }
  openPost()
  sendMail('town', 'anna@x.org', letter`Hello`, letter`Are you there?`)
  await vi.waitFor(() => expect(console.error).toHaveBeenCalledWith(expect.anything(), expect.stringContaining('is waiting')))
  expect(await health()).toEqual([200, 'All well'])
  vi.setSystemTime(Date.now() + 3_700_000)
  expect(await health()).toEqual([503, 'No mail has left for an hour.'])
})
