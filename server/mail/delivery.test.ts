import { mkdtemp, rm } from 'node:fs/promises'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { text } from 'node:stream/consumers'
import { SMTPServer } from 'smtp-server'
import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { deactivateAccount } from '../account/deactivation'
import { backUp, DATABASE_FILE } from '../store/backup'
import { isMailStuck, startDelivery, stopDelivery } from './delivery'
// Creates the table of uploaded files, which a backup needs.
import '../files/fileStore'
import { settings } from '../settings'
import { closeDatabase, openDatabase, transaction } from '../store/database'
import { type UserRecord, users } from '../store/records'
import { ask } from '../testing/api'
import { mailText, messagesTo, sendMail, sendSms } from './sendMail'

const delivered: { to: string[]; mail: string }[] = []
/** How the mail server rejects emails. With 'silence' it never responds. */
let rejection: { code: number; message: string } | 'silence' | undefined
let quota = Number.POSITIVE_INFINITY
let accepted = 0
const mailServer = new SMTPServer({
  authOptional: true,
  closeTimeout: 100,
  disabledCommands: ['STARTTLS'],
  onRcptTo(_address, _session, done) {
    if (rejection === 'silence') return
    const error = accepted >= quota ? { code: 452, message: 'Too many emails' } : rejection
    if (!error) accepted += 1
    done(error && Object.assign(new Error(error.message), { responseCode: error.code }))
  },
  async onData(stream, { envelope }, done) {
    delivered.push({ to: envelope.rcptTo.map(({ address }) => address), mail: await text(stream) })
    done()
  },
})
const smsRequests: { login?: string; form: object }[] = []
const gateway = createServer(async (request, response) => {
  smsRequests.push({ login: request.headers.authorization, form: Object.fromEntries(new URLSearchParams(await text(request))) })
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
  delivered.length = 0
  startDelivery()
})
afterEach(() => {
  rejection = undefined
  accepted = 0
  quota = Number.POSITIVE_INFINITY
  vi.useRealTimers()
  vi.restoreAllMocks()
})

test("an email is only sent if its transaction succeeds, and a name can't add recipients", async () => {
  const failing = () =>
    transaction(() => {
      sendMail('system', 'anna@x.org', mailText`Never mind`, mailText`It was rolled back.`)
      throw new Error('No')
    })
  expect(failing).toThrow('No')
  const name = 'Anna\r\nBcc: eve@x.org'
  transaction(() => sendMail('system', "o'hara+mill@x.org", mailText`${name} writes`, mailText`Grüße von ${name}`))
  await vi.waitFor(() => expect(messagesTo("o'hara+mill@x.org")).toEqual([]))
  expect(delivered).toEqual([{ to: ["o'hara+mill@x.org"], mail: expect.stringContaining('Subject: Anna Bcc: eve@x. org writes') }])
  expect(delivered[0]!.mail).toContain('From: Old Mill <post@mill.example>')
})

const HOUR = 3_600_000

function spyOnLog() {
  const log = vi.spyOn(console, 'error').mockReturnValue()
  return () => log.mock.calls.map(([, sentence]) => sentence as string)
}

/** As if the server had been stopped for some hours. */
async function startLater(hours: number) {
  await stopDelivery()
  vi.setSystemTime(Date.now() + hours * HOUR)
  startDelivery()
}

test('a queued email is dropped when its sender is suspended or blocked by the recipient', async () => {
  spyOnLog()
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() })
  rejection = { code: 451, message: 'Come later' }
  const person = (name: string) =>
    users.insert({ _id: name, type: 'normal', email: `${name}@x.org`, isVerified: true, profile: { full_name: name }, created: 0 })
  const [anna, ben, kim] = ['anna', 'ben', 'kim'].map(person) as [UserRecord, UserRecord, UserRecord]
  for (const [writer, to] of [
    [anna, 'ida@x.org'],
    [anna, 'kim@x.org'],
    [ben, 'ida@x.org'],
    [ben, 'kim@x.org'],
  ] as const)
    sendMail(writer, to, mailText`Join us`, mailText`${{ userText: writer.profile.full_name, safeText: 'Somebody' }} invites you.`)
  await stopDelivery()
  deactivateAccount(anna, 'ruth')
  await ask(kim._id, 'mutation { flagUser(_id: "ben", block: true) { _id } }')
  rejection = undefined
  await startLater(1)
  await vi.waitFor(() => expect([...messagesTo('ida@x.org'), ...messagesTo('kim@x.org')]).toEqual([]))
  expect(delivered.map(({ to }) => to)).toEqual([['ida@x.org']])
})

test('if the mail service limits the number of emails per hour, all of them still arrive later', async () => {
  const loggedLines = spyOnLog()
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() })
  const recipients = Array.from({ length: 40 }, (_, at) => `person-${at}@x.org`)
  quota = 10
  transaction(() => {
    for (const to of recipients) sendMail('system', to, mailText`Hello`, mailText`You are invited.`)
  })
  await vi.waitFor(() =>
    expect(loggedLines()).toContainEqual(expect.stringContaining("isn't accepting emails at the moment. Emails in the queue: 30")),
  )
  for (quota = 20; quota <= recipients.length; quota += 10) {
    await startLater(1.1)
    await vi.waitFor(() => expect(delivered).toHaveLength(quota))
  }
  expect(new Set(delivered.flatMap(({ to }) => to)).size).toBe(recipients.length)
  expect(loggedLines().filter((sentence) => sentence.includes('could not be delivered'))).toEqual([])
})

test.each([
  ['ben', 550, 'No such mailbox', true],
  ['cleo', 550, '5.4.5 Daily user sending limit exceeded', false],
  ['eli', 554, '5.7.1 Relay access denied', false],
  ['dev', 451, 'Please come back later', false],
])('an email to %s that is rejected with "%i %s" is given up: %s', async (name, code, message, isGivenUp) => {
  const loggedLines = spyOnLog()
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() })
  rejection = { code, message }
  sendMail('system', `${name}@x.org`, mailText`Hello`, mailText`Are you there?`)
  for (let time = 0; time < 5; time++) {
    await vi.waitFor(() => expect(loggedLines()).toHaveLength(1))
    await startLater(24)
  }
  await stopDelivery()
  expect([loggedLines().length, loggedLines()[0]!.includes('could not be delivered'), messagesTo(`${name}@x.org`).length]).toEqual([
    1,
    isGivenUp,
    isGivenUp ? 0 : 1,
  ])
})

test("a rejected recipient doesn't count as an outage of the mail service", async () => {
  const loggedLines = spyOnLog()
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() })
  const sendAfterHours = async (name: string, message?: string) => {
    rejection = message ? { code: 450, message } : undefined
    const before = loggedLines().length
    sendMail('system', `${name}@x.org`, mailText`Hello`, mailText`Are you there?`)
    if (message) await vi.waitFor(() => expect(loggedLines()).toHaveLength(before + 1))
    vi.setSystemTime(Date.now() + 2 * HOUR)
    return isMailStuck()
  }
  expect(await sendAfterHours('anna', '4.1.2 Domain not found')).toBe(false)
  expect(await sendAfterHours('ben', '4.3.2 The system is down')).toBe(true)
  await sendAfterHours('cleo')
  await vi.waitFor(() => expect(isMailStuck()).toBe(false))
})

test("an outage doesn't stop later emails if the machine's clock was ahead and has been corrected", async () => {
  const loggedLines = spyOnLog()
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 10 * HOUR })
  rejection = { code: 450, message: '4.3.2 The system is down' }
  for (const name of ['anna', 'ben', 'cleo', 'dev', 'eli']) sendMail('system', `${name}@x.org`, mailText`Hello`, mailText`Are you there?`)
  await vi.waitFor(() => expect(loggedLines()).toContainEqual(expect.stringContaining("isn't accepting emails")))
  rejection = undefined
  vi.setSystemTime(Date.now() - 10 * HOUR)
  sendMail('system', 'fay@x.org', mailText`Hello`, mailText`Are you there?`)
  await vi.waitFor(() => expect(delivered).toHaveLength(1))
})

test('emails that were still queued when a backup was made are only sent from the restored copy if SEND_WAITING is set', async () => {
  const loggedLines = spyOnLog()
  const folder = await mkdtemp(join(tmpdir(), 'copied-'))
  const { dataFolder } = settings
  settings.dataFolder = join(folder, 'town')
  vi.spyOn(console, 'log').mockReturnValue()
  openDatabase(join(settings.dataFolder, DATABASE_FILE))
  rejection = { code: 451, message: 'Please come back later' }
  sendMail('system', 'emil@x.org', mailText`Hello`, mailText`Are you there?`)
  await vi.waitFor(() => expect(loggedLines()).toHaveLength(1))
  backUp(join(folder, 'copy'))
  rejection = undefined

  openDatabase(join(folder, 'copy', DATABASE_FILE))
  startDelivery()
  expect(loggedLines().at(-1)).toContain('SEND_WAITING')
  expect([messagesTo('emil@x.org').length, delivered]).toEqual([1, []])
  settings.sendsWaiting = true
  startDelivery()
  await vi.waitFor(() => expect(delivered).toHaveLength(1))
  Object.assign(settings, { dataFolder, sendsWaiting: false })
  closeDatabase()
  await rm(folder, { recursive: true })
})

test('a text message is sent to the gateway as form data', async () => {
  sendSms('system', '+14155550123', mailText`Your code is 1234.`)
  await vi.waitFor(() => expect(smsRequests).toHaveLength(1))
  expect(smsRequests).toEqual([
    {
      login: `Basic ${Buffer.from('me:a/b').toString('base64')}`,
      form: { To: '+14155550123', From: '+14155550100', Body: 'Your code is 1234.' },
    },
  ])
})

test('sending a text message fails if no gateway is configured', () => {
  const { rootUrl, sms } = settings
  Object.assign(settings, { rootUrl: 'https://mill.example', sms: undefined })
  expect(() => sendSms('system', '+14155550123', mailText`Hello`)).toThrow("can't send text messages")
  Object.assign(settings, { rootUrl, sms })
})

// The emails without a response occupy all connections for ten minutes.
test("a mail server that doesn't respond doesn't delay text messages", async () => {
  rejection = 'silence'
  for (const name of ['anna', 'ben', 'cleo', 'dev', 'eli', 'fay'])
    sendMail('system', `${name}@x.org`, mailText`Hello`, mailText`Are you there?`)
  sendSms('system', '+14155550123', mailText`Your code is 1234.`)
  await vi.waitFor(() => expect(smsRequests).toHaveLength(1))
})
