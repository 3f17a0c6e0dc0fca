import { join } from 'node:path'
import type { TestProject } from 'vitest/node'
import { browserFile } from '../scripts/browser.mjs'
import { startSystem } from '../scripts/system.mjs'

declare module 'vitest' {
  export interface ProvidedContext {
    systemAddress: string
  }
}

/** Starts one system for all browser tests. */
export default async function runSystem(project: TestProject) {
  // Test with reader threads, even on a machine with few cores, where the server has none by default.
  process.env.READERS ??= '2'
  // Building takes a while, so first make sure that there is a browser.
  await browserFile()
  const { address, stop } = await startSystem(join(import.meta.dirname, '../node_modules/.cache/e2e'))
  project.provide('systemAddress', address)
  return stop
}
