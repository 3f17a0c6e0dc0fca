import { createHmac, randomBytes, timingSafeEqual } from 'node:crypto'
import { knownGuardianOf } from '../permissions'
import { Collection, newId, type Stored } from '../store/collection'
import { type UserRecord, users } from '../store/records'

const SESSION_LIFETIME = 90 * 24 * 60 * 60 * 1000

interface Secret extends Stored {
  value: string
}
const secrets = new Collection<Secret>('secrets', {})

/** A random text made at the first start and kept with the data. */
export function secret(name: string, length = 32): string {
  return (secrets.get(name) ?? secrets.insert({ _id: name, value: randomBytes(length).toString('base64url') })).value
}

const sign = (text: string) => createHmac('sha256', secret('session')).update(text).digest('base64url')

export interface Session {
  /** One login, however often its token is renewed. */
  id: string
  userId: string
  issued: number
  /** Who opened a child's account with his own login. */
  guardian?: string
}

/** The logins whose owner has logged out; kept until their tokens are too old anyway. */
const endedSessions = new Collection<Stored & { at: number }>('endedSessions', { at: 'at' })

/** Who opens the account of a family's child: nobody else does. */
const guardianInCharge = (user: UserRecord | undefined, guardian: string | undefined) =>
  users.get(guardian ?? (user && knownGuardianOf(user)))

/** A token for a new login, or for one that goes on. */
export function createToken(userId: string, { id = newId(), guardian }: Partial<Session> = {}): string {
  const user = users.get(userId)
  // The clock may have gone back since a change of password.
  const issued = Math.max(Date.now(), user?.sessionsFrom ?? 0, guardianInCharge(user, guardian)?.sessionsFrom ?? 0)
  const body = Buffer.from(JSON.stringify({ id, userId, issued, guardian } satisfies Session)).toString('base64url')
  return `${body}.${sign(body)}`
}

export function endSession({ id }: Session) {
  for (const { _id } of endedSessions.select('WHERE at < ?', [Date.now() - SESSION_LIFETIME])) endedSessions.remove(_id)
  endedSessions.insert({ _id: id, at: Date.now() })
}

/** A change of password ends every login, those of a guardian's children included. */
export function isActiveSession({ id, userId, issued, guardian }: Session): boolean {
  const user = users.get(userId)
  if (!user || issued + SESSION_LIFETIME <= Date.now() || endedSessions.get(id)) return false
  return [user, guardianInCharge(user, guardian)].every((person) => issued >= (person?.sessionsFrom ?? 0))
}

/** The login that a token stands for, or nothing when it is forged, too old, or ended. */
export function readSession(token: string): Session | undefined {
  const [body = '', signature = ''] = token.split('.')
  const [given, expected] = [Buffer.from(signature), Buffer.from(sign(body))]
  if (given.length !== expected.length || !timingSafeEqual(given, expected)) return undefined
  const session = JSON.parse(Buffer.from(body, 'base64url').toString()) as Session
  return isActiveSession(session) ? session : undefined
}

export const readToken = (token: string) => readSession(token)?.userId

export function bearerToken(header: unknown): string | undefined {
  return typeof header === 'string' ? /^Bearer\s+(\S+)$/i.exec(header)?.[1] : undefined
}
