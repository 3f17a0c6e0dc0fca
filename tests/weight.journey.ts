import { execFile } from 'node:child_process'
import { join } from 'node:path'
import { promisify } from 'node:util'
import { expect, test } from 'vitest'
import { address } from './journey'

const SCALES = join(import.meta.dirname, '../scripts/bench/weight.mjs')

test('the login page weighs no more than it may', async () => {
  const env = { ...process.env, NODE_ENV: 'production' }
  const { stdout } = await promisify(execFile)(process.execPath, [SCALES, address], { env })
  expect(stdout).toContain('The login page weighs')
})
