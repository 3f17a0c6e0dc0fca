import { spawn } from 'node:child_process'
import { mkdtemp, rm, stat, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, expect, test } from 'vitest'

const SERVER = join(import.meta.dirname, '../node_modules/.cache/e2e/server/main.js')

const folder = await mkdtemp(join(tmpdir(), 'start-'))
afterAll(() => rm(folder, { recursive: true }))

/** Starts the built server. Returns its output until it is ready or has failed, and a function that stops it. */
async function start(settings: Record<string, string>) {
  const server = spawn(process.execPath, [SERVER], { env: { ...process.env, DATA_FOLDER: folder, PORT: '0', ...settings } })
  const ended = new Promise((resolve) => server.once('close', resolve))
  let output = ''
  const isReady = new Promise<void>((resolve) => {
    for (const stream of [server.stdout, server.stderr])
      stream.on('data', (text) => {
        output += text
        if (output.includes('Quorvane is at')) resolve()
      })
  })
  await Promise.race([ended, isReady])
  const end = (signal: NodeJS.Signals) => {
    server.kill(signal)
    return ended
  }
  return { output: output.trim(), end }
}

test('a failed start reports its reason in one sentence, and a second server cannot use the same data', async () => {
  const first = await start({})
  expect(first.output).toMatch(/^Quorvane is at http:\/\/localhost:\d+$/m)
  expect((await stat(join(folder, 'quorvane.db'))).mode & 0o077).toBe(0)
  const port = /localhost:(\d+)/.exec(first.output)![1]!
  await writeFile(join(folder, 'file'), 'no folder')

  for (const [settings, message] of [
    [{}, `The data folder ${folder} is in use by another server.`],
    [{ PORT: port, DATA_FOLDER: join(folder, 'other') }, `Port ${port} is in use. Choose another one with PORT=${Number(port) + 1}.`],
    [{ PORT: 'http' }, 'PORT must be a whole number from 0 to 65535, not "http".'],
    [{ ROOT_URL: 'river' }, 'ROOT_URL must be a URL such as https://example.org, not "river".'],
    [{ DATA_FOLDER: join(folder, 'file') }, `The data folder ${join(folder, 'file')} can't be written.`],
  ] as const)
    expect((await start(settings)).output.split('\n').at(-1)).toBe(message)

  await first.end('SIGKILL')
  const second = await start({})
  expect(second.output).toMatch('Quorvane is at')
  await second.end('SIGTERM')
  await writeFile(join(folder, 'quorvane.db'), 'torn '.repeat(1000))
  expect((await start({})).output).toBe(`The data in ${folder} is damaged. Please restore a backup: npm run restore.`)
})
