import { generateKeyPairSync } from 'node:crypto'
import { mkdtempSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { SyncPushToken } from 'qv-core/graphql/pushToken/generated/mutations'
import { beforeEach, expect, test, vi } from 'vitest'
import { createToken, endSession, readSession } from '../account/session'
import { settings } from '../settings'
import { openDatabase } from '../store/database'
import { users } from '../store/records'
import { ask } from '../testing/api'
import { setLevel } from './levels'
import type { NotificationRecord } from './notificationRecords'
import { notify } from './notify'

const pushes = vi.hoisted(() => [] as Promise<void>[])
vi.mock('./pushNotification', async (importOriginal) => {
  const { pushNotification } = await importOriginal<typeof import('./pushNotification')>()
  return { pushNotification: (notification: NotificationRecord) => void pushes.push(pushNotification(notification)) }
})

const sent: { token: string; notification: object; data: object }[] = []

vi.stubGlobal('fetch', async (address: string, { body }: { body: string }) => {
  if (address === 'https://tokens.example') return Response.json({ access_token: 'key', expires_in: 3600 })
  expect(address).toBe('https://fcm.googleapis.com/v1/projects/river/messages:send')
  const { message } = JSON.parse(body)
  sent.push(message)
  return new Response('{}', { status: message.token === 'old phone' ? 404 : 200 })
})

function makeAccount() {
  const { privateKey } = generateKeyPairSync('rsa', { modulusLength: 2048 })
  const file = join(mkdtempSync(join(tmpdir(), 'push-')), 'account.json')
  const private_key = privateKey.export({ type: 'pkcs8', format: 'pem' })
  writeFileSync(file, JSON.stringify({ project_id: 'river', client_email: 'push@river', token_uri: 'https://tokens.example', private_key }))
  return file
}

beforeEach(() => {
  openDatabase(':memory:')
  sent.length = 0
  for (const name of ['anna', 'ben']) users.insert({ _id: name, type: 'normal', profile: { full_name: name }, created: 0 })
})

const sendTo = async (to: string) => {
  notify('requestConnection', [to], { actor: users.get(to === 'ben' ? 'anna' : 'ben')! })
  await Promise.all(pushes)
  return sent.splice(0).map(({ token }) => token)
}

test('a push notification is only sent to a device if the recipient was the last person to use it', async () => {
  await ask('ben', SyncPushToken, { token: 'phone' })
  expect(await sendTo('ben')).toEqual([])

  settings.pushAccount = makeAccount()
  notify('requestConnection', ['ben'], { actor: users.get('anna')! })
  await vi.waitFor(() => expect(sent).toHaveLength(1))
  expect(sent.splice(0)).toMatchObject([
    { token: 'phone', notification: { body: 'anna would like to connect with you.' }, data: { link: '/u/anna' } },
  ])

  await ask('ben', SyncPushToken, { token: 'old phone' })
  expect((await sendTo('ben')).sort()).toEqual(['old phone', 'phone'])
  expect(await sendTo('ben')).toEqual(['phone'])

  await ask('anna', SyncPushToken, { token: 'phone' })
  expect(await sendTo('ben')).toEqual([])
  expect(await sendTo('anna')).toEqual(['phone'])
  users.update('anna', { sessionsFrom: Date.now() + 1 })
  expect(await sendTo('anna')).toEqual([])
  await new Promise((resolve) => setTimeout(resolve, 2))
  await ask('anna', SyncPushToken, { token: 'phone' })
  expect(await sendTo('anna')).toEqual(['phone'])
  setLevel('anna', { category: 'requestConnection', channel: 'PUSH', level: 'OFF', set: true })
  expect(await sendTo('anna')).toEqual([])
})

test('a device gets push notifications until a logout or a change of password ends its session, but not if it only expires', async () => {
  settings.pushAccount = makeAccount()
  async function logIn(guardian?: string) {
    const session = readSession(createToken('ben', { guardian }))!
    await ask('ben', SyncPushToken, { token: 'tablet' }, session)
    return session
  }
  const session = await logIn()
  vi.setSystemTime(session.issued + 100 * 24 * 60 * 60 * 1000)
  expect(await sendTo('ben')).toEqual(['tablet'])
  vi.useRealTimers()
  endSession(session)
  expect(await sendTo('ben')).toEqual([])

  await logIn('anna')
  expect(await sendTo('ben')).toEqual(['tablet'])
  users.update('anna', { sessionsFrom: Date.now() + 1 })
  expect(await sendTo('ben')).toEqual([])
})
