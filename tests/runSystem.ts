import { spawn } from 'node:child_process'
import { mkdtemp, rm } from 'node:fs/promises'
import { createServer } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { build } from 'vite'
import type { TestProject } from 'vitest/node'

declare module 'vitest' {
  export interface ProvidedContext {
    systemAddress: string
  }
}

const folder = join(import.meta.dirname, '../node_modules/.cache/journeys')

async function buildSystem() {
  const options = { emptyOutDir: true, reportCompressedSize: false }
  await build({ logLevel: 'error', build: { ...options, outDir: join(folder, 'client') } })
  await build({ logLevel: 'error', build: { ...options, outDir: join(folder, 'server'), ssr: 'server/main.ts', copyPublicDir: false } })
}

const findFreePort = () =>
  new Promise<number>((resolve) => {
    const probe = createServer().listen(0, '127.0.0.1', () => {
      const { port } = probe.address() as { port: number }
      probe.close(() => resolve(port))
    })
  })

/** Builds the client and the server as they are and runs them with empty data for all journeys. */
export default async function runSystem(project: TestProject) {
  await buildSystem()
  const port = await findFreePort()
  const data = await mkdtemp(join(tmpdir(), 'journeys-'))
  const env = {
    ...process.env,
    PORT: String(port),
    ROOT_URL: `http://localhost:${port}`,
    DATA_FOLDER: data,
    SAMPLE_PASSWORD: 'Kingfisher-9',
  }
  const server = spawn(process.execPath, [join(folder, 'server/main.js')], { env, stdio: ['ignore', 'pipe', 'inherit'] })
  await new Promise((resolve, reject) => {
    server.stdout.once('data', resolve)
    server.once('exit', () => reject(new Error('The server did not start.')))
  })
  project.provide('systemAddress', `http://localhost:${port}`)

  return async () => {
    const ended = new Promise((resolve) => server.once('exit', resolve))
    server.kill()
    await ended
    await rm(data, { recursive: true })
  }
}
