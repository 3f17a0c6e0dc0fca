// Runs all checks and tests, or only the test files given as arguments.
import { readFileSync, rmSync } from 'node:fs'
import { install, root, run } from './install.mjs'

const named = process.argv.slice(2)
install()
// Otherwise, the checks do this.
if (named.length > 0) run(process.execPath, `${root}scripts/generateGraphql.mjs`)
let { passed, failed } = named.length > 0 ? { passed: 0, failed: 0 } : (await import('./check.mjs')).results

// Components can only be tested with React's development version, which NODE_ENV=production would replace.
process.env.NODE_ENV = 'test'
const report = `${root}node_modules/.cache/tests.json`
rmSync(report, { force: true })
const vitest = `${root}node_modules/vitest/vitest.mjs`
const ended = run(process.execPath, vitest, 'run', ...named, '--reporter=default', '--reporter=json', `--outputFile.json=${report}`)
try {
  const { numPassedTests, numFailedTests } = JSON.parse(readFileSync(report, 'utf8'))
  passed += numPassedTests
  failed += numFailedTests
} catch {
  // The tests stopped before writing a report.
}
// A file that can't be loaded, or an error outside of a test, isn't counted in the report.
if (!ended && failed === 0) failed = 1

console.log(`${passed} passed, ${failed} failed`)
process.exitCode = failed === 0 ? 0 : 1
