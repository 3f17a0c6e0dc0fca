import type { SimpleProfileInput } from 'qv-core/graphql/generated/schemaTypes'
import { EMAIL_REGEX } from 'qv-core/rules/patterns'
import { brakes } from '../brake'
import { freeWord } from '../freeWord'
import { callerNow } from '../http/caller'
import { makePersonalFeed } from '../people/personalFeed'
import { type UserRecord, users } from '../records'
import { demand } from '../refusal'

const LONGEST_NAME = 256
const LONGEST_HERO_NAME = 50
const OLDEST = 122

export const emailAddress = (text: string | null | undefined) => text?.trim().toLowerCase() || null

export function demandFreeEmail(email: string | null, except?: string): asserts email is string {
  demand(email && email.length <= 254 && EMAIL_REGEX.test(email), 'This is not an email address.')
  const owner = users.first({ email })
  demand(!owner || owner._id === except, 'Email already exists.', 'EMAIL_TAKEN')
}

export function demandFreePhone(phone: string, except?: string) {
  const owner = users.first({ phone })
  demand(!owner || owner._id === except, 'Phone already exists.', 'PHONE_TAKEN')
}

export const isFreeUsername = (username: string) => !users.first({ username: username.trim().toLowerCase() })

export const usernameFrom = (name?: string) => freeWord(name, 'member', isFreeUsername)

export const personName = (...parts: (string | null | undefined)[]) =>
  parts
    .map((part) => part?.trim())
    .filter(Boolean)
    .join(' ')
    .slice(0, LONGEST_NAME)

/** What a hero says of itself, as its form takes it. */
export function demandSoundHero({ name, age }: SimpleProfileInput) {
  demand((name?.length ?? 0) <= LONGEST_HERO_NAME, `Use at most ${LONGEST_HERO_NAME} letters.`)
  demand(typeof age !== 'number' || (age >= 1 && age <= OLDEST), 'Please enter a valid age!')
}

/** A new account with all that belongs to a person. */
export function openAccount(account: Omit<UserRecord, '_id' | 'created'>): UserRecord {
  // A guest's takes one tap: whoever makes them without end keeps nobody at his place from signing up.
  brakes.accounts.take(`${account.type} from ${callerNow()}`)
  const user = users.insert({ accountStatus: 'active', created: Date.now(), ...account })
  makePersonalFeed(user)
  return user
}

/** The account that somebody logs in to, by email address or username. A page on which he is logged in knows his id. */
export function findLogin(name: string): UserRecord | undefined {
  const wanted = name.trim().toLowerCase()
  return users.get(name) ?? users.first({ email: wanted }) ?? users.first({ username: wanted })
}

/** Children and accounts of one tap act for nobody but themselves. */
export const isGrownUp = ({ type }: UserRecord) => type !== 'child' && type !== 'ephemeral'
