// Builds the client and server into a folder of their own and runs them with sample data, independently of other running instances.
import { execFile, spawn } from 'node:child_process'
import { mkdtemp, rm } from 'node:fs/promises'
import { createServer } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { promisify } from 'node:util'
import { root } from './install.mjs'

export const SAMPLE_PASSWORD = 'Kingfisher-9'

/** Always a production build: NODE_ENV is "test" while tests run. */
const build = (...options) =>
  promisify(execFile)(
    process.execPath,
    [`${root}node_modules/vite/bin/vite.js`, 'build', '--logLevel', 'error', '--emptyOutDir', ...options],
    { cwd: root, env: { ...process.env, NODE_ENV: 'production' } },
  )

export async function buildSystem(folder) {
  await build('--outDir', join(folder, 'client'))
  await build('--ssr', 'server/main.ts', '--outDir', join(folder, 'server'))
}

const findFreePort = () =>
  new Promise((resolve) => {
    const probe = createServer().listen(0, '127.0.0.1', () => {
      const { port } = probe.address()
      probe.close(() => resolve(port))
    })
  })

/** Starts the built server. Resolves to false if it exits immediately, for example because another process took the port. */
export async function runServer(file, data, settings = {}) {
  const port = await findFreePort()
  const address = `http://localhost:${port}`
  const env = { ...process.env, PORT: String(port), ROOT_URL: address, DATA_FOLDER: data, SAMPLE_PASSWORD, ...settings }
  const server = spawn(process.execPath, [file], { env, stdio: ['ignore', 'pipe', 'inherit'] })
  const isRunning = await new Promise((resolve) => {
    server.stdout.once('data', () => resolve(true))
    server.once('exit', () => resolve(false))
  })
  return isRunning && { address, server }
}

export async function startSystem(folder) {
  await buildSystem(folder)
  const data = await mkdtemp(join(tmpdir(), 'quorvane-'))
  const file = join(folder, 'server/main.js')
  const running = (await runServer(file, data)) || (await runServer(file, data))
  if (!running) throw new Error('The server exited immediately. Its messages are above.')
  const { address, server } = running

  async function stop() {
    const exited = new Promise((resolve) => server.once('exit', resolve))
    server.kill()
    await exited
    await rm(data, { recursive: true })
  }
  return { address, stop }
}
