import { createHash, randomBytes } from 'node:crypto'
import { Collection, type Stored } from '../store/collection'
import { type UserRecord, users } from '../store/records'

const HOUR = 60 * 60_000
const DAY = 24 * HOUR
export const WEEK = 7 * DAY
/**
 * In ms. A "keep" token undoes a change of how somebody logs in. Claim links live longest, because guests open the email with their ticket
 * again at the event, which may be months away.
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
  /** The phone number that the token was sent to, if it was sent by SMS. */
  phone?: string
  /** The hash of a password that the reader has to know, because the address may belong to a stranger. */
  password?: string | null
  /** How the user logged in before the change that a "keep" token undoes. */
  before?: ContactData
  /** Using the token takes the address or number away from a newer account. */
  isTransfer?: boolean
  created?: number
  expires: number
}

const tokens = new Collection<MailToken>('mailTokens', { user: 'user' })

const hashOf = (token: string) => createHash('sha256').update(token).digest('base64url')

export function createMailToken(
  purpose: Purpose,
  user: string,
  email: string | null,
  more: Partial<Omit<MailToken, '_id' | 'purpose' | 'user' | 'email' | 'created'>> = {},
): string {
  const now = Date.now()
  for (const { _id, expires } of tokens.list({ user })) if (expires < now) tokens.remove(_id)
  const token = randomBytes(24).toString('base64url')
  tokens.insert({ _id: hashOf(token), purpose, user, email, created: now, expires: now + LIFETIMES[purpose], ...more })
  return token
}

const createdAt = ({ created, expires, purpose }: MailToken) => created ?? expires - LIFETIMES[purpose]

/**
 * A token that undoes a change of how the user logs in, and the number of days for which it is valid. It expires together with the user's
 * oldest valid undo token. That one went to the owner, while later ones may go to a thief who has changed the address: a thief's token must
 * not outlive the owner's. If the address or number already has an undo token, the new one restores the same earlier state.
 */
export function createUndoToken(user: UserRecord, to: { email: string } | { phone: string }, password?: string | null) {
  const { _id, email = null, phone = null, phoneAdded = null, isVerified = false } = user
  const earlier = tokens
    .list({ user: _id })
    .filter(({ purpose, expires }) => purpose === 'keep' && expires > Date.now())
    .sort((one, other) => createdAt(one) - createdAt(other))
  const [field, address] = 'email' in to ? (['email', to.email] as const) : (['phone', to.phone] as const)
  const before = earlier.find((token) => token[field] === address)?.before ?? { email, phone, phoneAdded, isVerified }
  const expires = earlier[0]?.expires ?? Date.now() + WEEK
  const token = createMailToken('keep', _id, field === 'email' ? address : null, { ...to, before, password, expires })
  return { token, days: Math.max(1, Math.round((expires - Date.now()) / DAY)) }
}

/**
 * The user to whom the token was sent, or undefined if their email address has changed since. The token stays valid until
 * `deleteMailTokens` is called.
 */
export function findTokenOwner(purpose: Purpose, token: string): UserRecord | undefined {
  const { user, email } = readMailToken(purpose, token) ?? {}
  return user?.email === email ? user : undefined
}

export type ReadToken = Omit<MailToken, 'user'> & { user: UserRecord }

/** The token with its user, even if the user's email address has changed since it was sent. */
export function readMailToken(purpose: Purpose, token: string): ReadToken | undefined {
  const found = tokens.get(hashOf(token))
  const user = users.get(found?.user)
  return user && found?.purpose === purpose && found.expires > Date.now() ? { ...found, user } : undefined
}

/** Deletes a user's tokens, or only those created since a time in ms. */
export function deleteMailTokens(purpose: Purpose, user: string, since = 0) {
  for (const token of tokens.list({ user })) if (token.purpose === purpose && createdAt(token) >= since) tokens.remove(token._id)
}
