import { createHash, randomBytes } from 'node:crypto'
import { Collection, type Stored } from '../store/collection'
import { type UserRecord, users } from '../store/records'

const HOUR = 60 * 60_000
export const WEEK = 7 * 24 * HOUR
/**
 * In ms. "keep" and "keepPhone" tokens restore the previous email address or phone number. Claim links live longest, because guests open
 * the email with their ticket again at the event, which may be months away.
 */
const LIFETIMES = { reset: HOUR, verify: WEEK, keep: WEEK, keepPhone: WEEK, claim: 365 * 24 * HOUR }
type Purpose = keyof typeof LIFETIMES

/** A token in a link that was sent by email or SMS. Only its hash is stored, as the `_id`. */
interface MailToken extends Stored {
  purpose: Purpose
  user: string
  /** The address that the token was sent to, or the number of a "keepPhone" token. Using the token confirms no other address. */
  email: string
  expires: number
}

const tokens = new Collection<MailToken>('mailTokens', { user: 'user' })

const hashOf = (token: string) => createHash('sha256').update(token).digest('base64url')

export function createMailToken(purpose: Purpose, user: string, email: string): string {
  for (const { _id, expires } of tokens.list({ user })) if (expires < Date.now()) tokens.remove(_id)
  // With 25 bytes, the last character is always a letter. Thunderbird leaves a final hyphen out of the link.
  const token = randomBytes(25).toString('base64url')
  tokens.insert({ _id: hashOf(token), purpose, user, email, expires: Date.now() + LIFETIMES[purpose] })
  return token
}

/**
 * The user to whom the token was sent, or undefined if their email address has changed since. The token stays valid until
 * `deleteMailTokens` is called.
 */
export function findTokenOwner(purpose: Purpose, token: string): UserRecord | undefined {
  const { user, email } = readMailToken(purpose, token) ?? {}
  return user?.email === email ? user : undefined
}

/** The token with its user, even if the user's email address has changed since it was sent. */
export function readMailToken(purpose: Purpose, token: string): (Omit<MailToken, 'user'> & { user: UserRecord }) | undefined {
  const found = tokens.get(hashOf(token))
  const user = users.get(found?.user)
  return user && found?.purpose === purpose && found.expires > Date.now() ? { ...found, user } : undefined
}

/** Deletes the user's tokens for this purpose. With `recipient`, only the first one for this address or number, and all later ones. */
export function deleteMailTokens(purpose: Purpose, user: string, recipient?: string) {
  const found = tokens.list({ user }).filter((token) => token.purpose === purpose)
  const from = recipient === undefined ? 0 : Math.min(...found.filter(({ email }) => email === recipient).map(({ expires }) => expires))
  for (const { _id, expires } of found) if (expires >= from) tokens.remove(_id)
}
