// Runs all static checks.
import { install, root, run } from './install.mjs'

const bin = (path) => `${root}node_modules/${path}`
const checks = {
  GraphQL: ['scripts/generateGraphql.mjs'],
  Texts: ['scripts/checkTexts.mjs'],
  Deployments: ['scripts/checkDeployments.mjs'],
  Layers: ['scripts/checkLayers.mjs'],
  Threads: ['scripts/checkThreads.mjs'],
  Architecture: ['scripts/checkArchitecture.mjs'],
  Classes: ['scripts/checkClasses.mjs'],
  Types: [bin('typescript/bin/tsc'), '-p', '.'],
  Browsers: ['scripts/checkBrowsers.mjs'],
  Style: [bin('@biomejs/biome/bin/biome'), 'check', '--error-on-warnings'],
}

install()
const failed = Object.entries(checks).filter(([name, step]) => {
  const isPassed = run(process.execPath, ...step)
  console.log(`${name}: ${isPassed ? 'ok' : 'FAILED'}`)
  return !isPassed
})
process.exitCode = failed.length > 0 ? 1 : 0

export const results = { passed: Object.keys(checks).length - failed.length, failed: failed.length }
