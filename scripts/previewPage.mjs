// Builds a page in scripts/bench with the client's settings, and serves it.
import { build, preview } from 'vite'
import { root } from './install.mjs'

/** Returns the page's URL and a function that stops serving it. */
export async function previewPage(name) {
  const config = {
    root: `${root}scripts/bench/${name}`,
    publicDir: `${root}assets`,
    configFile: `${root}vite.config.ts`,
    logLevel: 'error',
    build: { outDir: `${root}dist/bench/${name}`, emptyOutDir: true },
  }
  await build(config)
  const server = await preview({ ...config, preview: { host: '127.0.0.1', port: 0 } })
  return { url: server.resolvedUrls.local[0], close: () => server.close() }
}
