import { createHash, randomBytes } from 'node:crypto'
import { Collection, type Stored } from '../store/collection'
import { type UserRecord, users } from '../store/records'

const HOUR = 60 * 60_000
export const WEEK = 7 * 24 * HOUR
/**
 * In ms. A "keep" token undoes a change of how somebody logs in. Claim links live longest: guests open the email with their ticket again at
 * the event, mostly within a year.
 */
const LIFETIMES = { reset: HOUR, verify: WEEK, keep: WEEK, claim: 365 * 24 * HOUR }
type Purpose = keyof typeof LIFETIMES

/** The email address and the phone number with which a user logs in. */
export type ContactData = Pick<UserRecord, 'email' | 'isVerified' | 'phone' | 'phoneAdded'>

/** A token in a link that was sent by email or SMS. Only its hash is stored, as the `_id`. */
interface MailToken extends Stored {
  purpose: Purpose
  user: string
  /** The address that the token was sent to. Using the token confirms no other address. */
  email: string | null
  /** The phone number instead, if it was sent by SMS. */
  phone?: string
  /** The hash of a password that the reader has to know, because the address may belong to a stranger. */
  password?: string | null
  /** How the user logged in before the change that a "keep" token undoes. */
  before?: ContactData
  expires: number
}

const tokens = new Collection<MailToken>('mailTokens', { user: 'user' })

const hashOf = (token: string) => createHash('sha256').update(token).digest('base64url')

export function createMailToken(
  purpose: Purpose,
  user: string,
  email: string | null,
  more: Pick<MailToken, 'phone' | 'password' | 'before'> = {},
): string {
  for (const { _id, expires } of tokens.list({ user })) if (expires < Date.now()) tokens.remove(_id)
  const token = randomBytes(24).toString('base64url')
  tokens.insert({ _id: hashOf(token), purpose, user, email, ...more, expires: Date.now() + LIFETIMES[purpose] })
  return token
}

/** The recipient of the token, unless their address has changed. The token stays valid until `deleteMailTokens`. */
export function findTokenOwner(purpose: Purpose, token: string): UserRecord | undefined {
  const { user, email } = readMailToken(purpose, token) ?? {}
  return user?.email === email ? user : undefined
}

export type ReadToken = Omit<MailToken, 'user'> & { user: UserRecord }

/** Like `findTokenOwner`, but also if the person's address has changed since. */
export function readMailToken(purpose: Purpose, token: string): ReadToken | undefined {
  const found = tokens.get(hashOf(token))
  const user = users.get(found?.user)
  return user && found?.purpose === purpose && found.expires > Date.now() ? { ...found, user } : undefined
}

export function deleteMailTokens(purpose: Purpose, user: string, from = 0) {
  for (const { _id, ...token } of tokens.list({ user })) if (token.purpose === purpose && token.expires >= from) tokens.remove(_id)
}

/** Whether a warning's link would restore this address or number: the user is undoing the change by hand. */
export const isUndoneBy = (user: string, { email, phone }: Partial<ContactData>) =>
  tokens
    .list({ user })
    .some(
      ({ before, expires }) => before && expires > Date.now() && ((email && before.email === email) || (phone && before.phone === phone)),
    )
