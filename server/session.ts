import { createHmac, randomBytes, timingSafeEqual } from 'node:crypto'
import { users } from './records'
import { Collection, type Stored } from './store/collection'

const LIFE = 90 * 24 * 60 * 60 * 1000

interface Secret extends Stored {
  value: string
}
const secrets = new Collection<Secret>('secrets', {})

/** A random text made at the first start and kept with the data. */
export function secret(name: string, length = 32): string {
  return (secrets.get(name) ?? secrets.insert({ _id: name, value: randomBytes(length).toString('base64url') })).value
}

const sign = (text: string) => createHmac('sha256', secret('session')).update(text).digest('base64url')

export function createToken(userId: string): string {
  const body = Buffer.from(JSON.stringify({ userId, issued: Date.now() })).toString('base64url')
  return `${body}.${sign(body)}`
}

/** The id of the person who holds the token, or nothing when it is forged, too old, or older than his last change of password. */
export function readToken(token: string): string | undefined {
  const [body = '', signature = ''] = token.split('.')
  const expected = sign(body)
  if (signature.length !== expected.length || !timingSafeEqual(Buffer.from(signature), Buffer.from(expected))) return undefined
  const { userId, issued } = JSON.parse(Buffer.from(body, 'base64url').toString()) as { userId: string; issued: number }
  const user = users.get(userId)
  if (!user || issued + LIFE < Date.now() || issued < (user.sessionsFrom ?? 0)) return undefined
  return userId
}

export function bearerToken(header: unknown): string | undefined {
  return typeof header === 'string' ? /^Bearer\s+(\S+)$/i.exec(header)?.[1] : undefined
}
