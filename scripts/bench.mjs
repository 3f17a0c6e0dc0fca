// Runs all benchmarks in scripts/bench one after the other.
import { readdirSync } from 'node:fs'
import { root, run } from './install.mjs'

for (const name of readdirSync(`${root}scripts/bench`).sort()) {
  if (name.endsWith('.mjs') && !run(process.execPath, `scripts/bench/${name}`)) process.exitCode = 1
}
