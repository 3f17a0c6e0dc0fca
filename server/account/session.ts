import { createHmac, randomBytes, timingSafeEqual } from 'node:crypto'
import { pushTokens } from '../people/pushTokens'
import { barringGroup, knownGuardianOf } from '../permissions'
import { Collection, newId, type Stored } from '../store/collection'
import { type UserRecord, users } from '../store/records'

/** A session expires this long after its token was last renewed, in ms. */
const SESSION_LIFETIME = 90 * 24 * 60 * 60 * 1000

interface Secret extends Stored {
  value: string
}
const secrets = new Collection<Secret>('secrets', {})

/** A random secret, generated when it is first used and stored with the data. */
export function secret(name: string): string {
  return (secrets.get(name) ?? secrets.insert({ _id: name, value: randomBytes(32).toString('base64url') })).value
}

/** Compares two signatures in constant time. */
export function isSame(one: string, other: string): boolean {
  const [received, expected] = [Buffer.from(one), Buffer.from(other)]
  return received.length === expected.length && timingSafeEqual(received, expected)
}

const sign = (text: string) => createHmac('sha256', secret('session')).update(text).digest('base64url')

export interface Session {
  /** Stays the same when the token is renewed. */
  id: string
  userId: string
  issued: number
  /** The guardian, if this child's account was opened from the guardian's own session, or from a sibling's or classmate's. */
  guardian?: string
}

/** Sessions that ended by logging out. Kept until their tokens would have expired anyway. */
const endedSessions = new Collection<Stored & { at: number }>('endedSessions', { at: 'at' })

/** The guardian whose password change also ends the child's session. */
const guardianInCharge = (user: UserRecord | undefined, guardian: string | undefined) =>
  users.get(guardian ?? (user && knownGuardianOf(user)))

/** A token for a new session, or a renewed one for an existing session. */
export function createToken(userId: string, { id = newId(), guardian }: Partial<Session> = {}): string {
  const user = users.get(userId)
  // If the clock was set back since the last password change, the current time would make the new token invalid.
  const issued = Math.max(Date.now(), user?.sessionsFrom ?? 0, guardianInCharge(user, guardian)?.sessionsFrom ?? 0)
  const body = Buffer.from(JSON.stringify({ id, userId, issued, guardian } satisfies Session)).toString('base64url')
  return `${body}.${sign(body)}`
}

export function endSession({ id }: Session) {
  for (const { _id } of endedSessions.select('WHERE at < ?', [Date.now() - SESSION_LIFETIME])) endedSessions.remove(_id)
  endedSessions.insert({ _id: id, at: Date.now() })
  // The next person who uses the device must not see this user's notifications.
  pushTokens.removeWhere({ session: id })
}

/** Whether the user or the guardian in charge has changed their password or was deactivated since the session's token was issued. */
export function isRevoked({ userId, issued, guardian }: Omit<Session, 'id'>): boolean {
  const user = users.get(userId)
  if (!user || (guardian && barringGroup(user))) return true
  return [user, guardianInCharge(user, guardian)].some((person) => issued < (person?.sessionsFrom ?? 0))
}

/** Sessions end when they expire, with a logout, and when they are revoked. */
export const isActiveSession = (session: Session) =>
  session.issued + SESSION_LIFETIME > Date.now() && !endedSessions.get(session.id) && !isRevoked(session)

/** The token's session, or undefined if the token is forged or the session has expired or ended. */
export function readSession(token: string): Session | undefined {
  const [body = '', signature = ''] = token.split('.')
  if (!isSame(signature, sign(body))) return undefined
  const session = JSON.parse(Buffer.from(body, 'base64url').toString()) as Session
  return isActiveSession(session) ? session : undefined
}

export const readToken = (token: string) => readSession(token)?.userId

export function bearerToken(header: unknown): string | undefined {
  return typeof header === 'string' ? /^Bearer\s+(\S+)$/i.exec(header)?.[1] : undefined
}
