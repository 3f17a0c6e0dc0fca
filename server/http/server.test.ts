import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { openDatabase } from '../store/database'
import { serve } from './server'

let server: Awaited<ReturnType<typeof serve>>

beforeAll(async () => {
  openDatabase(':memory:')
  server = await serve(0)
})
afterAll(() => server.stop())

test.each(['/%', '/files/%', '/places/%E0%A4%A', '/images/%zz'])('%s is no address', async (path) => {
  const log = vi.spyOn(console, 'error')
  expect((await fetch(`http://localhost:${server.port}${path}`)).status).toBe(400)
  expect(log).not.toHaveBeenCalled()
})
