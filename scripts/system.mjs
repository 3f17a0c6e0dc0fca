// Builds the client and the server as they are into a folder of the project and runs them beside everything else, with
// sample data only.
import { spawn } from 'node:child_process'
import { mkdtemp, rm } from 'node:fs/promises'
import { createServer } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { build } from 'vite'

export const SAMPLE_PASSWORD = 'Kingfisher-9'

async function buildSystem(folder) {
  const options = { emptyOutDir: true, reportCompressedSize: false }
  await build({ logLevel: 'error', build: { ...options, outDir: join(folder, 'client') } })
  await build({ logLevel: 'error', build: { ...options, outDir: join(folder, 'server'), ssr: 'server/main.ts', copyPublicDir: false } })
}

const findFreePort = () =>
  new Promise((resolve) => {
    const probe = createServer().listen(0, '127.0.0.1', () => {
      const { port } = probe.address()
      probe.close(() => resolve(port))
    })
  })

export async function startSystem(folder) {
  await buildSystem(folder)
  const port = await findFreePort()
  const address = `http://localhost:${port}`
  const data = await mkdtemp(join(tmpdir(), 'quorvane-'))
  const env = { ...process.env, PORT: String(port), ROOT_URL: address, DATA_FOLDER: data, SAMPLE_PASSWORD }
  const server = spawn(process.execPath, [join(folder, 'server/main.js')], { env, stdio: ['ignore', 'pipe', 'inherit'] })
  await new Promise((resolve, reject) => {
    server.stdout.once('data', resolve)
    server.once('exit', () => reject(new Error('The server did not start.')))
  })

  async function stop() {
    const ended = new Promise((resolve) => server.once('exit', resolve))
    server.kill()
    await ended
    await rm(data, { recursive: true })
  }
  return { address, stop }
}
