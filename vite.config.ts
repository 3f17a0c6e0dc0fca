import { createHash } from 'node:crypto'
import { readdirSync, readFileSync } from 'node:fs'
import react from '@vitejs/plugin-react'
import { defineConfig } from 'vite'
import { chooseDeployment } from './qv-core/config/chooseDeployment.ts'
import { codeChunks } from './scripts/codeChunks.ts'
import { readInstanceConfig } from './scripts/instanceConfig.mjs'
import { standaloneScripts } from './scripts/standaloneScripts.ts'
import { startPage } from './scripts/startPage.ts'

/** A hash of the English texts, so that browsers load them again after a change. */
function textsVersion() {
  const hash = createHash('sha256')
  const folder = new URL('texts/en/', import.meta.url)
  for (const name of readdirSync(folder).sort()) hash.update(readFileSync(new URL(name, folder)))
  return hash.digest('hex').slice(0, 8)
}

const deployment = chooseDeployment(process.env.QV_CONFIG, readInstanceConfig())

/** Settings shared by all builds. */
const shared = {
  resolve: { tsconfigPaths: true },
  define: {
    __DEPLOYMENT__: JSON.stringify(deployment),
    __TEXTS_VERSION__: JSON.stringify(textsVersion()),
    __LANGUAGES__: JSON.stringify(readdirSync(new URL('texts/', import.meta.url))),
  },
}

export default defineConfig({
  ...shared,
  plugins: [react(), startPage(deployment), standaloneScripts(shared)],
  publicDir: 'assets',
  // The server lets browsers cache files in /build forever.
  build: {
    outDir: 'dist/client',
    assetsDir: 'build',
    // The licences of some bundled packages require distributing their notices.
    license: { fileName: 'licenses.txt' },
    target: ['chrome111', 'edge111', 'firefox114', 'safari16.4', 'ios16.4'],
    modulePreload: { polyfill: false },
    rolldownOptions: {
      output: codeChunks,
      preserveEntrySignatures: false,
      treeshake: { moduleSideEffects: [{ test: /dsc\/icons\//, sideEffects: false }] },
    },
  },
})
