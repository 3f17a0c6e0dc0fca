import type { SimpleProfileInput } from 'qv-core/graphql/generated/schemaTypes'
import { EMAIL_REGEX } from 'qv-core/rules/patterns'
import { ensure } from '../errors'
import { currentCaller } from '../http/caller'
import { uniqueSlug } from '../input/uniqueSlug'
import { rateLimits } from '../limits/rateLimits'
import { createPersonalFeed } from '../people/personalFeed'
import { type UserRecord, users } from '../store/records'

const MAX_NAME_LENGTH = 256
const MAX_HERO_NAME_LENGTH = 50
const MAX_AGE = 122

export const normalizeEmail = (text: string | null | undefined) => text?.trim().toLowerCase() || null

/**
 * `ensureEmailAvailable` and `ensurePhoneAvailable` reveal whether somebody has an account, so both are rate limited. For users it is by
 * account, or one of them could stop everybody at the same IP address from signing up.
 */
const limitChecks = (user = currentCaller()) => rateLimits.contactChecks.consume(user)

export function ensureEmailAvailable(email: string | null, except?: string): asserts email is string {
  limitChecks(except)
  ensure(email && email.length <= 254 && EMAIL_REGEX.test(email), 'This is not an email address.')
  const owner = users.first({ email })
  ensure(!owner || owner._id === except, 'Email already exists.', 'EMAIL_TAKEN')
}

export function ensurePhoneAvailable(phone: string, except?: string) {
  limitChecks(except)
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
  // Counted by type: guest accounts take one tap, and many of them mustn't prevent sign-ups from the same IP address.
  rateLimits.accounts.consume(`${account.type} from ${currentCaller()}`)
  const user = users.insert({ accountStatus: 'active', created: Date.now(), ...account })
  createPersonalFeed(user)
  return user
}

/** Finds the account for a login. The name is an email address, a username, or the `_id` if the page knows the user. */
export function findAccount(name: string): UserRecord | undefined {
  const normalized = name.trim().toLowerCase()
  return users.get(name) ?? users.first({ email: normalized }) ?? users.first({ username: normalized })
}

/** Children and guests can't act on behalf of others. */
export const isAdult = ({ type }: UserRecord) => type !== 'child' && type !== 'ephemeral'
