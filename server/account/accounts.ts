import type { SimpleProfileInput } from 'qv-core/graphql/generated/schemaTypes'
import { EMAIL_REGEX } from 'qv-core/rules/patterns'
import { ensure } from '../errors'
import { currentCaller } from '../http/caller'
import { uniqueSlug } from '../input/uniqueSlug'
import { rateLimits } from '../limits/rateLimits'
import { createPersonalFeed } from '../people/personalFeed'
import { type UserRecord, users } from '../store/records'
import { isPhoneAccount } from './emails'

const MAX_NAME_LENGTH = 256
const MAX_HERO_NAME_LENGTH = 50
const MAX_AGE = 122

export const normalizeEmail = (text: string | null | undefined) => text?.trim().toLowerCase() || null

/**
 * Checks that reveal whether somebody has an account are rate limited by IP address. Those of members and of the sign-up form are counted
 * separately, so that they can't keep others at the same IP address from signing up.
 */
export function limitContactChecks(kind: 'visitors' | 'members' | 'form', member?: string) {
  // No single member can use up the limit of everybody at the same IP address.
  if (member) rateLimits.contactChecks.consume(member, 20)
  rateLimits.contactChecks.consume(`${kind} at ${currentCaller()}`)
}

export function ensureEmailAvailable(email: string | null, except?: string): asserts email is string {
  limitContactChecks(except ? 'members' : 'visitors', except)
  ensure(email && email.length <= 254 && EMAIL_REGEX.test(email), 'This is not an email address.')
  const owner = users.first({ email })
  ensure(!owner || owner._id === except, 'Email already exists.', 'EMAIL_TAKEN')
}

/**
 * For people who enter their own address. An account that logs in by SMS loses the address if it hasn't confirmed it. Otherwise, anybody
 * could keep the owner of an address from using it.
 */
export function claimEmail(email: string | null, except?: string): asserts email is string {
  const owner = users.first({ email: email ?? '' })
  if (owner && owner._id !== except && isPhoneAccount(owner)) users.update(owner._id, { email: null })
  ensureEmailAvailable(email, except)
}

export function ensurePhoneAvailable(phone: string, except?: string) {
  limitContactChecks(except ? 'members' : 'visitors', except)
  const owner = users.first({ phone })
  ensure(!owner || owner._id === except, 'Phone already exists.', 'PHONE_TAKEN')
}

export const isUsernameAvailable = (username: string) => !users.first({ username: username.trim().toLowerCase() })

export const usernameFrom = (name?: string) => uniqueSlug(name, 'member', isUsernameAvailable)

export const personName = (...parts: (string | null | undefined)[]) =>
  parts
    .map((part) => part?.trim())
    .filter(Boolean)
    .join(' ')
    .slice(0, MAX_NAME_LENGTH)

/** The same limits as in the hero's profile form. */
export function ensureValidHero({ name, age }: SimpleProfileInput) {
  ensure((name?.length ?? 0) <= MAX_HERO_NAME_LENGTH, `Use at most ${MAX_HERO_NAME_LENGTH} characters.`)
  ensure(typeof age !== 'number' || (age >= 1 && age <= MAX_AGE), 'Please enter a valid age!')
}

/** Every account is created here, together with its personal feed. */
export function createAccount(account: Omit<UserRecord, '_id' | 'created'>): UserRecord {
  // Each account type has its own limit: guest accounts take one tap, and creating many of them must not prevent sign-ups from the same IP
  // address.
  rateLimits.accounts.consume(`${account.type} from ${currentCaller()}`)
  const user = users.insert({ accountStatus: 'active', created: Date.now(), ...account })
  createPersonalFeed(user)
  return user
}

/**
 * Finds the account for a login. `name` is the email address or username that was typed, or the `_id` if the client logs in again after a
 * password change.
 */
export function findAccount(name: string): UserRecord | undefined {
  const normalized = name.trim().toLowerCase()
  return users.get(name) ?? users.first({ email: normalized }) ?? users.first({ username: normalized })
}

/** Guests don't count as adults, because a guest may be a child. */
export const isAdult = ({ type }: UserRecord) => type !== 'child' && type !== 'ephemeral'
