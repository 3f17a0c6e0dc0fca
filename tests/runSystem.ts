import { join } from 'node:path'
import type { TestProject } from 'vitest/node'
import { startSystem } from '../scripts/system.mjs'

declare module 'vitest' {
  export interface ProvidedContext {
    systemAddress: string
  }
}

/** All journeys walk through one system. */
export default async function runSystem(project: TestProject) {
  const { address, stop } = await startSystem(join(import.meta.dirname, '../node_modules/.cache/journeys'))
  project.provide('systemAddress', address)
  return stop
}
