// Builds the client and the server into dist.
import { install, root, run } from './install.mjs'

install()
console.log('Building Quorvane. This takes up to a minute.')
const vite = `${root}node_modules/vite/bin/vite.js`
const steps = [
  ['scripts/checkDeployments.mjs'],
  ['scripts/generateGraphql.mjs'],
  [vite, 'build', '--logLevel', 'error'],
  [vite, 'build', '--ssr', 'server/main.ts', '--outDir', 'dist/server', '--logLevel', 'error'],
]
for (const step of steps) if (!run(process.execPath, ...step)) process.exit(1)
