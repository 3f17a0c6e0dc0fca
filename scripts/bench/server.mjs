// How long the server takes for what the screens ask, in a large community and in a tenth of it. The first run fills both
// databases, which takes some minutes; they stay in the data folder.
import { spawnSync } from 'node:child_process'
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

const [tenth, whole] = [measure('0.1'), measure('1')]
const middle = (times) => times[Math.floor(times.length / 2)]
const ms = (time) => `${time.toFixed(0).padStart(5)} ms`
console.log(
  'Server, a hundred requests each: middle and worst (at most 50 and 200 ms); the middle in a tenth of the community, and the growth',
)
for (const [name, times] of Object.entries(whole)) {
  const growth = middle(times) / middle(tenth[name])
  console.log(`  ${name.padEnd(18)} ${ms(middle(times))} ${ms(times.at(-1))}   ${ms(middle(tenth[name]))}   × ${growth.toFixed(1)}`)
}
