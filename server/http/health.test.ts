import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { startDelivery } from '../mail/delivery'
import { mailText, sendMail } from '../mail/sendMail'
import { settings } from '../settings'
import { openDatabase } from '../store/database'
import { users } from '../store/records'
import { startServer } from './server'

let server: Awaited<ReturnType<typeof startServer>>
beforeAll(async () => {
  openDatabase(':memory:')
  users.insert({ type: 'normal', profile: {}, created: 0 })
  settings.dataFolder = await mkdtemp(join(tmpdir(), 'health-'))
  server = await startServer(0)
})
afterAll(async () => {
  vi.useRealTimers()
  await server.stop()
  await rm(settings.dataFolder, { recursive: true, force: true })
})

/** Requests a new result, after the cached one has expired. */
async function health() {
  vi.advanceTimersByTime(10_000)
  const response = await fetch(`http://localhost:${server.port}/health`)
  return [response.status, await response.text()]
}

test('/health reports an unwritable disk and email that has been stuck for an hour, and recovers', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  vi.useFakeTimers({ toFake: ['Date', 'setTimeout'], now: Date.now() })
  expect(await health()).toEqual([200, 'All well'])

  const { dataFolder } = settings
  settings.dataFolder = join(dataFolder, 'gone')
  expect(await health()).toEqual([503, 'The disk is full or not writable.'])
  settings.dataFolder = dataFolder

  // Nothing listens on this port.
  settings.mail = { url: new URL('smtp://127.0.0.1:9'), from: 'post@mill.example' }
  startDelivery()
  sendMail('system', 'anna@x.org', mailText`Hello`, mailText`Are you there?`)
  await vi.waitFor(() => expect(console.error).toHaveBeenCalledWith(expect.anything(), expect.stringContaining('will be retried')))
  expect(await health()).toEqual([200, 'All well'])
  vi.setSystemTime(Date.now() + 3_700_000)
  expect(await health()).toEqual([503, 'No email has been sent for an hour.'])
})
