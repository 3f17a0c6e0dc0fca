import { execFile } from 'node:child_process'
import { join } from 'node:path'
import { promisify } from 'node:util'
import { expect, test } from 'vitest'
import { baseUrl } from './browserTest'

const SCRIPT = join(import.meta.dirname, '../scripts/bench/weight.mjs')

test('the login page does not exceed its size limit', async () => {
  const env = { ...process.env, NODE_ENV: 'production' }
  const { stdout } = await promisify(execFile)(process.execPath, [SCRIPT, baseUrl], { env })
  expect(stdout).toContain('The login page weighs')
})
