// Everything that tells whether the project is sound: texts, types, units and journeys.
import { install, root, run } from './install.mjs'

install()
const steps = [
  ['scripts/generateGraphql.mjs'],
  ['scripts/checkTexts.mjs'],
  [`${root}node_modules/typescript/bin/tsc`, '-p', '.'],
  [`${root}node_modules/vitest/vitest.mjs`, 'run'],
]
for (const step of steps) if (!run(process.execPath, ...step)) process.exitCode = 1
