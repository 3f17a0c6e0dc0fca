// Everything that tells whether the project is sound: texts, types, style, units and journeys.
import { readFileSync, rmSync } from 'node:fs'
import { install, root, run } from './install.mjs'

install()
const report = `${root}node_modules/.cache/tests.json`
rmSync(report, { force: true })

const bin = (path) => `${root}node_modules/${path}`
const checks = {
  Documents: ['scripts/generateGraphql.mjs'],
  Texts: ['scripts/checkTexts.mjs'],
  House: ['scripts/checkHouse.mjs'],
  Classes: ['scripts/checkClasses.mjs'],
  Types: [bin('typescript/bin/tsc'), '-p', '.'],
  Style: [bin('@biomejs/biome/bin/biome'), 'check', '--diagnostic-level=error'],
}
let passed = 0
let failed = 0
for (const [name, step] of Object.entries(checks)) {
  const sound = run(process.execPath, ...step)
  console.log(`${name}: ${sound ? 'sound' : 'FAILED'}`)
  if (sound) passed += 1
  else failed += 1
}

const ended = run(process.execPath, bin('vitest/vitest.mjs'), 'run', '--reporter=default', '--reporter=json', `--outputFile.json=${report}`)
try {
  const { numPassedTests, numFailedTests } = JSON.parse(readFileSync(report, 'utf8'))
  passed += numPassedTests
  failed += numFailedTests
} catch {
  // The tests never got as far as a report.
}
// A file that can't be loaded, or an error between the tests, is a failure without a test.
if (!ended && failed === 0) failed = 1

console.log(`${passed} passed, ${failed} failed`)
process.exitCode = failed === 0 ? 0 : 1
