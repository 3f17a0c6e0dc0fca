import { randomBytes, scrypt, timingSafeEqual } from 'node:crypto'
import { promisify } from 'node:util'
import { PASSWORD_REGEX } from 'qv-core/rules/patterns'
import { ensure } from '../errors'
import { currentCaller } from '../http/caller'
import { countAttempt, rateLimits } from '../limits/rateLimits'
import { FairQueue } from '../scheduling/FairQueue'
import { type UserRecord, users } from '../store/records'

const HASH_LENGTH = 32
const hash = promisify<string, Buffer, number, Buffer>(scrypt)
const hashingQueue = new FairQueue(2)

/** Queued, because hashing is slow on purpose and shares Node's four worker threads with file access and compression. */
const derive = (password: string, salt: Buffer, client = currentCaller()) =>
  hashingQueue.run(() => hash(password, salt, HASH_LENGTH), client)

export async function hashPassword(password: string): Promise<string> {
  const salt = randomBytes(16)
  // In the queue, new passwords count as another client, so that they don't delay logins from the same IP address.
  return [salt, await derive(password, salt, `new at ${currentCaller()}`)].map((part) => part.toString('base64url')).join('.')
}

/**
 * Rate limited by account and caller, so that wrong guesses only delay the caller who made them. Unknown account names are limited too. A
 * browser from which the account was used before has its own limit.
 */
export async function isCorrectPassword(password: string, user: UserRecord | undefined, name = '', browser?: string): Promise<boolean> {
  const client = browser ?? currentCaller()
  const refund = countAttempt(`${user?._id ?? name.slice(0, 100)} ${client}`, rateLimits.passwords, client, rateLimits.passwordsOfOne)
  // The owner may have reset the password meanwhile.
  // Passwords contain no spaces, but pasted ones often end with one.
  const isCorrect = (await matchesHash(password.trim(), user?.password)) && users.get(user?._id)?.password === user?.password
  if (isCorrect) refund()
  return isCorrect
}

/** Takes the same time if the account or its password doesn't exist, so that the response time reveals nothing. */
export async function matchesHash(password: string, hash: string | null | undefined): Promise<boolean> {
  const [salt = '', expected = ''] = (hash ?? '').split('.')
  const derived = await derive(password, Buffer.from(salt, 'base64url'))
  const stored = Buffer.from(expected, 'base64url')
  return stored.length === HASH_LENGTH && timingSafeEqual(derived, stored)
}

export function ensureValidPassword(password: string | null | undefined): asserts password is string {
  ensure(
    password && password.length <= 200 && PASSWORD_REGEX.test(password),
    'The password needs 8 to 200 characters, including a digit and a symbol, and no spaces, backslashes or letters other than A to Z.',
  )
}
