import { createSign } from 'node:crypto'
import { readFileSync } from 'node:fs'
import { push } from 'qv-core/config/deployments/accounts'
import { settings } from '../settings'

/** The account's key file, in the format of the push service. */
interface Account {
  project_id: string
  client_email: string
  private_key: string
  token_uri: string
}

export interface PushMessage {
  title: string
  body: string
  /** Data for the client. The push service only accepts strings. */
  data: Record<string, string>
}

export const canPush = () => Boolean(settings.pushAccount)

const readAccount = (): Account => JSON.parse(readFileSync(settings.pushAccount!, 'utf8'))

const encode = (part: object) => Buffer.from(JSON.stringify(part)).toString('base64url')

function signRequest({ client_email, private_key, token_uri }: Account): string {
  const now = Math.floor(Date.now() / 1000)
  const claims = {
    iss: client_email,
    scope: 'https://www.googleapis.com/auth/firebase.messaging',
    aud: token_uri,
    iat: now,
    exp: now + 3600,
  }
  const request = `${encode({ alg: 'RS256', typ: 'JWT' })}.${encode(claims)}`
  return `${request}.${createSign('RSA-SHA256').update(request).sign(private_key, 'base64url')}`
}

let accessToken = { token: '', until: 0 }

async function getAccessToken(account: Account): Promise<string> {
  if (accessToken.until > Date.now()) return accessToken.token
  const body = new URLSearchParams({ grant_type: 'urn:ietf:params:oauth:grant-type:jwt-bearer', assertion: signRequest(account) })
  const response = await fetch(account.token_uri, { method: 'POST', body })
  if (!response.ok) throw new Error(`The push service rejected the account: status ${response.status}`)
  const { access_token, expires_in } = await response.json()
  accessToken = { token: access_token, until: Date.now() + (expires_in - 60) * 1000 }
  return accessToken.token
}

/** Sends a message to one device. Returns false if the device no longer accepts messages. */
export async function sendPush(device: string, { title, body, data }: PushMessage): Promise<boolean> {
  const account = readAccount()
  const message = { token: device, notification: { title, body }, data, webpush: { notification: { icon: push.pushLogo } } }
  const response = await fetch(`https://fcm.googleapis.com/v1/projects/${account.project_id}/messages:send`, {
    method: 'POST',
    headers: { Authorization: `Bearer ${await getAccessToken(account)}`, 'Content-Type': 'application/json' },
    body: JSON.stringify({ message }),
  })
  if (!response.ok && response.status !== 404) throw new Error(`The push service rejected a message: status ${response.status}`)
  return response.ok
}
