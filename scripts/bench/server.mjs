// Measures how long the server takes for the queries of each screen, in a large community, in one a tenth of its size and, if it was
// created before, in one ten times as large. The first run fills the smaller two databases, which takes a few minutes.
import { spawnSync } from 'node:child_process'
import { existsSync } from 'node:fs'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { build } from 'vite'
import { root } from '../install.mjs'

const outDir = fileURLToPath(new URL('../../dist/bench/server/', import.meta.url))
await build({ root, logLevel: 'error', build: { outDir, emptyOutDir: true, ssr: 'scripts/bench/server/measure.ts', copyPublicDir: false } })

function run(size) {
  const env = { ...process.env, FILL: size }
  const { stdout, status } = spawnSync(process.execPath, [`${outDir}measure.js`], { cwd: root, env, stdio: ['ignore', 'pipe', 'inherit'] })
  if (status !== 0) throw new Error('The server could not be measured.')
  return String(stdout)
    .split('\n')
    .find((line) => line.startsWith('{'))
}

/** If the first run had to fill the database, a second one measures. */
const measure = (size) => JSON.parse(run(size) ?? run(size))

const sizes = ['0.1', '1']
// Filling this database takes an hour, so it is only measured if it exists.
if (existsSync(join(process.env.DATA_FOLDER || `${root}data`, 'crowd-10', 'quorvane.db'))) sizes.push('10')
else console.log('To measure a community ten times as large too, create it with FILL=10 npm start (takes an hour).')
const results = sizes.map(measure)

const median = (times) => times[Math.floor(times.length / 2)]
const ms = (time) => `${time.toFixed(0).padStart(5)} ms`
console.log(
  `Server, 100 requests each: median and maximum with FILL=${sizes.join(', ')} (limits for 1: 50 and 200 ms), and growth in the last step`,
)
for (const name of Object.keys(results[0])) {
  const [before, last] = results.slice(-2).map((result) => median(result[name]))
  const times = results.map((result) => `${ms(median(result[name]))} ${ms(result[name].at(-1))}`)
  console.log(`  ${name.padEnd(22)} ${times.join('  ')}   × ${(last / before).toFixed(1)}`)
}
