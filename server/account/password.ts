import { randomBytes, scrypt, timingSafeEqual } from 'node:crypto'
import { promisify } from 'node:util'
import { PASSWORD_REGEX } from 'qv-core/rules/patterns'
import { ensure } from '../errors'
import { currentCaller } from '../http/caller'
import { countAttempt, rateLimits } from '../limits/rateLimits'
import { FairQueue } from '../scheduling/FairQueue'
import { type UserRecord, users } from '../store/records'

const LENGTH = 32
const hash = promisify<string, Buffer, number, Buffer>(scrypt)
const hashingQueue = new FairQueue(2)

/** It is slow on purpose, and files and answers need the same four threads. */
const derive = (password: string, salt: Buffer, who = currentCaller()) => hashingQueue.run(() => hash(password, salt, LENGTH), who)

export async function hashPassword(password: string): Promise<string> {
  const salt = randomBytes(16)
  // Anybody may choose one as often as he likes. Whoever logs in at the same place doesn't wait for that.
  return [salt, await derive(password, salt, `new at ${currentCaller()}`)].map((part) => part.toString('base64url')).join('.')
}

/**
 * Whether the caller gives a person's password. He waits after a few wrong ones, nobody else does, and all the same where nobody
 * has the name. A browser that is known to the account has tries of its own.
 */
export async function isCorrectPassword(password: string, user: UserRecord | undefined, name = '', browser?: string): Promise<boolean> {
  const place = browser ?? currentCaller()
  const welcome = countAttempt(`${user?._id ?? name.slice(0, 100)} ${place}`, rateLimits.passwords, place, rateLimits.passwordsOfOne)
  // While it was looked at, the owner may have taken his account back by mail.
  const isRight = (await matchesHash(password, user?.password)) && users.get(user?._id)?.password === user?.password
  if (isRight) welcome()
  return isRight
}

/** Takes as long for an account that has no password or isn't there, so that the time tells nothing. */
export async function matchesHash(password: string, hash: string | null | undefined): Promise<boolean> {
  const [salt = '', expected = ''] = (hash ?? '').split('.')
  const derived = await derive(password, Buffer.from(salt, 'base64url'))
  const known = Buffer.from(expected, 'base64url')
  return known.length === LENGTH && timingSafeEqual(derived, known)
}

export function ensureValidPassword(password: string | null | undefined): asserts password is string {
  ensure(
    password && password.length <= 200 && PASSWORD_REGEX.test(password),
    'The password needs at least 8 characters, including a digit and a symbol, and no spaces or accents.',
  )
}
