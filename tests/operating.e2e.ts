import { type ChildProcess, execFile } from 'node:child_process'
import { once } from 'node:events'
import { mkdtemp, rm, truncate } from 'node:fs/promises'
import type { AddressInfo } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { text } from 'node:stream/consumers'
import { promisify } from 'node:util'
import { SMTPServer } from 'smtp-server'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { runServer } from '../scripts/system.mjs'

const SERVER = join(import.meta.dirname, '../node_modules/.cache/e2e/server/main.js')
const OWNER = 'olga@town.example'
const PASSWORD = 'Kingfisher-9'

const emails: string[] = []
const mailServer = new SMTPServer({
  authOptional: true,
  disabledCommands: ['STARTTLS'],
  closeTimeout: 100,
  async onData(stream, _session, answer) {
    // Undo the quoted-printable encoding, which splits long lines.
    emails.push((await text(stream)).replaceAll('=\r\n', '').replaceAll('=3D', '='))
    answer()
  },
})

let folder: string
let settings: Record<string, string>
beforeAll(async () => {
  folder = await mkdtemp(join(tmpdir(), 'operating-'))
  await new Promise<void>((resolve) => mailServer.listen(0, '127.0.0.1', resolve))
  const { port } = mailServer.server.address() as AddressInfo
  settings = { ROOT_URL: 'http://town.example', MAIL_URL: `smtp://127.0.0.1:${port}`, MAIL_FROM: 'The town <post@town.example>' }
})
afterAll(async () => {
  for (const server of servers) server.kill()
  await new Promise<void>((resolve) => mailServer.close(resolve))
  await rm(folder, { recursive: true })
})

const servers: ChildProcess[] = []

async function start(data: string, more: Record<string, string> = {}) {
  const running = await runServer(SERVER, join(folder, data), { ...settings, ...more })
  if (!running) throw new Error('The server did not start.')
  servers.push(running.server)
  return running
}

/** The output of a command or server start, or its error message if it fails. */
const run = (data: string, ...command: string[]) =>
  promisify(execFile)(process.execPath, [SERVER, ...command], {
    env: { ...process.env, ...settings, PORT: '0', DATA_FOLDER: join(folder, data) },
  }).then(
    ({ stdout }) => stdout,
    ({ stderr }) => stderr as string,
  )

async function post<Answer>(address: string, body: object | string, token = ''): Promise<Answer> {
  const headers = { ...(token && { Authorization: `Bearer ${token}` }) }
  const response = await fetch(address, { method: 'POST', headers, body: typeof body === 'string' ? body : JSON.stringify(body) })
  return (await response.json()) as Answer
}

const logIn = async (address: string) => (await post<{ token: string }>(`${address}/api/login`, { email: OWNER, password: PASSWORD })).token

test('a new instance starts with its owner only, is backed up while people use it, and is restored elsewhere', async () => {
  expect(await run('town')).toContain('There is no data in')
  const { address, server } = await start('town', { OWNER })
  const ask = <Data>(query: string, variables: object = {}, token = '') =>
    post<{ data: Data; errors?: unknown }>(`${address}/graphql`, { query, variables }, token)

  // The owner claims the account through the email and has all permissions.
  await vi.waitFor(() => expect(emails).toHaveLength(1), 5000)
  const [, claimToken] = /http:\/\/town\.example\/claim-account\/([\w-]+)/.exec(emails[0]!)!
  const input = { email: OWNER, password: PASSWORD, profile: { firstName: 'Olga' } }
  const claim =
    'mutation ($input: NewUserInput!, $claimInput: ClaimUserInput) { createUser(input: $input, claimInput: $claimInput) { _id } }'
  await ask(claim, { input, claimInput: { token: claimToken, email: OWNER } })
  const token = await logIn(address)
  expect(await ask('mutation { updatePlatform(input: {}) { url } }', {}, token)).toEqual({ data: { updatePlatform: { url: 'root' } } })
  const result = await ask<{ currentUser: { personalUserfeed: { url: string } } }>(
    '{ currentUser { personalUserfeed { url } } }',
    {},
    token,
  )
  const parentUrl = result.data.currentUser.personalUserfeed.url

  expect(await (await fetch(`${address}/health`)).text()).toBe('All well')
  expect(await (await fetch(`${address}/outbox`)).text()).not.toContain('<h1>Outbox')

  // Users keep creating and deleting posts until the server shuts down. Requests in progress are still answered.
  const posts: string[] = []
  const errors: unknown[] = []
  const attach = 'mutation ($input: ContentCardInput!) { attachedCard(input: $input) { _id } }'
  const remove = 'mutation ($input: ContentCardUpdateInput!) { updateCard(input: $input) { _id } }'
  async function write() {
    const { url } = await post<{ url: string }>(`${address}/upload?filename=plan.txt`, 'x'.repeat(1000 + Math.random() * 1000), token)
    const { data, errors: failure } = await ask<{ attachedCard: { _id: string } }>(
      attach,
      { input: { type: 'text', parentUrl, body: url } },
      token,
    )
    if (failure) errors.push(failure)
    posts.push(data.attachedCard._id)
    if (posts.length > 5) await ask(remove, { input: { cardID: posts.shift(), deleteCard: true } }, token)
  }
  const writing = [1, 2, 3].map(async () => {
    while (server.exitCode === null) await write().catch(() => undefined)
  })
  const copy = join(folder, 'copy')
  for (let round = 0; round < 3; round++) expect(await run('town', 'backup', copy)).toContain('holds a backup')
  server.kill()
  expect(await once(server, 'exit')).toEqual([0, null])
  await Promise.all(writing)
  expect(errors).toEqual([])

  expect(await run('elsewhere', 'restore', copy)).not.toContain('gone')
  const restored = await start('elsewhere')
  expect(await logIn(restored.address)).toBeTruthy()
  expect(await run('elsewhere', 'restore', copy)).toContain('in use')

  await truncate(join(copy, 'quorvane.db'), 100_000)
  expect(await run('copy')).toContain('is damaged')
  expect(await run('other', 'restore', copy)).toContain('is damaged')
})
