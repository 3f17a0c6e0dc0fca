import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { text } from 'node:stream/consumers'
import { SMTPServer } from 'smtp-server'
import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { closePost, openPost } from './delivery'
import { letter, lettersTo, sendMail, sendSms } from './outbox'
import { settings } from './settings'
import { openDatabase, transaction } from './store/database'

const arrived: { to: string[]; mail: string }[] = []
let isRefusing = false
const mailServer = new SMTPServer({
  authOptional: true,
  closeTimeout: 100,
  disabledCommands: ['STARTTLS'],
  onRcptTo: (_address, _session, answer) => answer(isRefusing ? new Error('The mailbox is full') : null),
  async onData(stream, { envelope }, answer) {
    arrived.push({ to: envelope.rcptTo.map(({ address }) => address), mail: await text(stream) })
    answer()
  },
})
const posted: { login?: string; form: object }[] = []
const gateway = createServer(async (request, response) => {
  posted.push({ login: request.headers.authorization, form: Object.fromEntries(new URLSearchParams(await text(request))) })
  response.end()
})

beforeAll(async () => {
  await new Promise<void>((resolve) => mailServer.listen(0, '127.0.0.1', resolve))
  await new Promise<void>((resolve) => gateway.listen(0, '127.0.0.1', resolve))
  const port = (mailServer.server.address() as AddressInfo).port
  settings.mail = { url: new URL(`smtp://127.0.0.1:${port}`), from: 'Old Mill <post@mill.example>' }
  settings.sms = { url: new URL(`http://me:a%2Fb@127.0.0.1:${(gateway.address() as AddressInfo).port}/sms`), from: '+14155550100' }
})
afterAll(async () => {
  await new Promise((resolve) => gateway.close(resolve))
  await new Promise<void>((resolve) => mailServer.close(resolve))
})
beforeEach(() => {
  openDatabase(':memory:')
  arrived.length = 0
  openPost()
})
afterEach(() => {
  isRefusing = false
  vi.useRealTimers()
  vi.restoreAllMocks()
})

test('a letter leaves with what has caused it, to nobody but its reader', async () => {
  const refused = () =>
    transaction(() => {
      sendMail('town', 'anna@x.org', letter`Never mind`, letter`It was taken back.`)
      throw new Error('No')
    })
  expect(refused).toThrow('No')
  const name = 'Anna\r\nBcc: eve@x.org'
  transaction(() => sendMail('town', "o'hara+mill@x.org", letter`${name} writes`, letter`Grüße von ${name}`))
  await vi.waitFor(() => expect(lettersTo("o'hara+mill@x.org")).toEqual([]))
  expect(arrived).toEqual([{ to: ["o'hara+mill@x.org"], mail: expect.stringContaining('Subject: Anna Bcc: eve@x. org writes') }])
  expect(arrived[0]!.mail).toContain('From: Old Mill <post@mill.example>')
})

test('a letter that is refused waits, also for the next start, and is given up in the end', async () => {
  const log = vi.spyOn(console, 'error').mockReturnValue()
  const said = () => log.mock.calls.map(([, sentence]) => sentence)
  isRefusing = true
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() })
  sendMail('town', 'ben@x.org', letter`Hello`, letter`Are you there?`)
  for (const hours of [0, 1, 2, 7, 25]) {
    await vi.waitFor(() => expect(said().at(-1)).toContain('A letter to ben@x.org is tried again'))
    await closePost()
    expect(lettersTo('ben@x.org')).toHaveLength(1)
    log.mockClear()
    vi.setSystemTime(Date.now() + hours * 3_600_000 + 60_000)
    openPost()
  }
  await vi.waitFor(() => expect(said()).toEqual([expect.stringContaining('has been given up')]))
  expect(lettersTo('ben@x.org')).toEqual([])
})

test('a text message goes to the gateway as a form', async () => {
  sendSms('town', '+14155550123', letter`Your code is 1234.`)
  await vi.waitFor(() => expect(posted).toHaveLength(1))
  expect(posted).toEqual([
    {
      login: `Basic ${Buffer.from('me:a/b').toString('base64')}`,
      form: { To: '+14155550123', From: '+14155550100', Body: 'Your code is 1234.' },
    },
  ])
})

test('where nothing brings text messages, nobody waits for one', () => {
  const { rootUrl, sms } = settings
  Object.assign(settings, { rootUrl: 'https://mill.example', sms: undefined })
  expect(() => sendSms('town', '+14155550123', letter`Hello`)).toThrow('No text messages are sent here')
  Object.assign(settings, { rootUrl, sms })
})
