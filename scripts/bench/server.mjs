// How long the server takes for what the screens ask, in a large community, in a tenth of it and in ten times as large a one.
// The first run fills the smaller two databases, which takes some minutes; they stay in the data folder.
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

/** Where a run only fills the database, the next one measures. */
const measure = (size) => JSON.parse(run(size) ?? run(size))

const sizes = ['0.1', '1']
// Filling it takes an hour: whoever wants to know does that once.
if (existsSync(join(process.env.DATA_FOLDER || `${root}data`, 'crowd-10', 'quorvane.db'))) sizes.push('10')
else console.log('Ten times the large community is measured too, once FILL=10 npm start has filled it (an hour).')
const results = sizes.map(measure)

const median = (times) => times[Math.floor(times.length / 2)]
const ms = (time) => `${time.toFixed(0).padStart(5)} ms`
console.log(
  `Server, a hundred requests each: middle and worst with FILL=${sizes.join(', ')} (at most 50 and 200 ms with 1), and the last growth`,
)
for (const name of Object.keys(results[0])) {
  const [before, last] = results.slice(-2).map((result) => median(result[name]))
  const times = results.map((result) => `${ms(median(result[name]))} ${ms(result[name].at(-1))}`)
  console.log(`  ${name.padEnd(22)} ${times.join('  ')}   × ${(last / before).toFixed(1)}`)
}
