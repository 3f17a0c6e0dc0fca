import { build, type Plugin, type UserConfig } from 'vite'

/** Scripts that run outside the client. Each is a single file with a fixed name. */
const SCRIPTS = {
  'firebase-messaging-sw.js': 'workers/pushWorker.ts',
  'offline-worker.js': 'workers/offlineWorker.ts',
  'embed/embed_helper.js': 'embed/embedHelper.ts',
  'embed/embed_helper_live.js': 'embed/embedHelper.ts',
  'embed/local_embed_helper.js': 'embed/localEmbedHelper.ts',
}

async function bundle(input: string, config: UserConfig): Promise<string> {
  const rolldownOptions = { input, output: { format: 'iife' as const, codeSplitting: false } }
  const result = await build({
    ...config,
    configFile: false,
    publicDir: false,
    logLevel: 'error',
    build: { write: false, target: 'es2022', rolldownOptions },
  })
  if (!('output' in result)) throw new Error(`${input} could not be built.`)
  return result.output[0].code
}

export const standaloneScripts = (config: UserConfig): Plugin => ({
  name: 'standalone-scripts',
  apply: (_config, { command, isSsrBuild }) => command === 'build' && !isSsrBuild,
  async generateBundle() {
    for (const [fileName, input] of Object.entries(SCRIPTS)) this.emitFile({ type: 'asset', fileName, source: await bundle(input, config) })
  },
})
