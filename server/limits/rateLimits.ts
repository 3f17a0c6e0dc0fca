import { RateLimitError } from '../errors'
import { currentCaller } from '../http/caller'
import { settings } from '../settings'
import type { UserRecord } from '../store/records'
import { ensureWriter } from '../store/writer'

/** Buckets that each rate limiter keeps. The least recently used are dropped first. */
const MAX_ENTRIES = 100_000

interface RateLimit {
  /** Burst size; one token is refilled every `refillTime` ms. */
  burst: number
  refillTime: number
  /** How many tokens an action costs visitors and accounts in their first 24 hours. */
  newAccountFactor?: number
  /** The limit for one IP address, as a multiple of a user's limit, because a whole class may share it. The default is 30. */
  addressFactor?: number
  message?: string
}

const SECOND = 1000
const MINUTE = 60 * SECOND
const HOUR = 60 * MINUTE
const DAY = 24 * HOUR

/** Whether the account was created in the last 24 hours. Visitors count as new accounts. */
export const isNewAccount = (user: UserRecord | undefined) => !user || user.created > Date.now() - DAY

/** A token-bucket rate limiter. */
export class RateLimiter {
  /** When each bucket will be full again, in the time of `performance.now()`. */
  private readonly fullAt = new Map<string, number>()

  constructor(private readonly limits: RateLimit) {}

  remaining(key: string, now = performance.now()) {
    ensureWriter()
    const { burst, refillTime } = this.limits
    return burst - Math.max((this.fullAt.get(key) ?? 0) - now, 0) / refillTime
  }

  /** Milliseconds until `times` tokens are available. */
  waitTime(key: string, times = 1, now = performance.now()) {
    return Math.max((times - this.remaining(key, now)) * this.limits.refillTime, 0)
  }

  record(key: string, times = 1, now = performance.now()) {
    ensureWriter()
    const fullAt = Math.max(this.fullAt.get(key) ?? 0, now)
    this.fullAt.delete(key)
    this.fullAt.set(key, fullAt + times * this.limits.refillTime)
    if (this.fullAt.size > MAX_ENTRIES) this.fullAt.delete(this.fullAt.keys().next().value as string)
  }

  /** Throws an error that says how long to wait if there aren't enough tokens. */
  ensureAvailable(key: string, times = 1, now = performance.now()) {
    // Work that the server starts itself isn't limited.
    if (!currentCaller()) return
    const { message = 'Too many attempts' } = this.limits
    const seconds = Math.ceil(this.waitTime(key, times, now) / SECOND)
    const minutes = Math.ceil(seconds / 60)
    const wait = seconds < 100 ? `${seconds} seconds` : minutes < 100 ? `${minutes} minutes` : `${Math.ceil(minutes / 60)} hours`
    if (seconds > 0) throw new RateLimitError(`${message}. Please try again in ${wait}.`)
  }

  /** Takes tokens, or throws like `ensureAvailable`. */
  consume(key: string, times = 1, now = performance.now()) {
    this.ensureAvailable(key, times, now)
    if (currentCaller()) this.record(key, times, now)
  }

  /** Counts an action against the user and their IP address. `isAdmin`: in their own group, admins with a new account have the normal limits. */
  consumeFor(user: UserRecord | undefined, times = 1, isAdmin = false) {
    if (user?.isUserSuperAdmin) return
    const isNew = isNewAccount(user) && !isAdmin
    const tokens = isNew ? times * (this.limits.newAccountFactor ?? 1) : times
    this.consume(user?._id ?? `visitors from ${currentCaller()}`, tokens)
    // New accounts share a separate limit per IP address, so that one person with many of them can't lock out everybody else there.
    this.consume(isNew ? `new accounts from ${currentCaller()}` : currentCaller(), tokens / (this.limits.addressFactor ?? 30))
  }

  /** Takes tokens if there are enough. For actions that are skipped without an error. */
  tryConsume(key: string, user?: UserRecord) {
    const tokens = user && isNewAccount(user) ? (this.limits.newAccountFactor ?? 1) : 1
    if (currentCaller() && this.remaining(key) < tokens) return false
    this.record(key, tokens)
    return true
  }

  refund(key: string, times = 1) {
    this.record(key, -times)
  }

  reset(key: string) {
    this.fullAt.delete(key)
  }
}

const { daily } = settings.uploads

/** Each SMS costs the operator money, so docs/operating.md promises these totals. Half of them can be sent at once. */
const limitSmsPerDay = (total: number) =>
  new RateLimiter({ burst: total / 2, refillTime: DAY / (total / 2), message: "We can't send more text messages at the moment" })

const MANY_CODES = 'A lot of codes have been requested for this number'

/** All rate limits. They are far above normal use, even by a class behind one IP address. */
export const rateLimits = {
  uploadedBytes: new RateLimiter({
    burst: daily,
    refillTime: DAY / daily,
    newAccountFactor: 2,
    addressFactor: 5,
    message: 'You have uploaded a lot of files',
  }),

  /** Keeps users from filling the disk. The burst is as long as a hundred books. */
  writtenCharacters: new RateLimiter({
    burst: 100_000_000,
    refillTime: DAY / 100_000_000,
    addressFactor: 10,
    message: 'You have written a lot',
  }),
  accounts: new RateLimiter({ burst: 1000, refillTime: 10 * SECOND, message: 'A lot of people have signed up from here' }),
  /** The next three limit all mutations, those that others notice, and those that reach everybody's lists. See `mutationLimits.ts`. */
  changes: new RateLimiter({ burst: 3000, refillTime: SECOND / 5, message: 'You have made a lot of changes' }),
  visible: new RateLimiter({ burst: 400, refillTime: 5 * SECOND, newAccountFactor: 2, message: 'You have done a lot' }),
  posts: new RateLimiter({ burst: 100, refillTime: MINUTE, newAccountFactor: 5, message: 'You have posted a lot' }),
  comments: new RateLimiter({ burst: 100, refillTime: 10 * SECOND, newAccountFactor: 5, message: 'You have written a lot' }),
  messages: new RateLimiter({ burst: 200, refillTime: SECOND, newAccountFactor: 5, message: 'You have written a lot' }),
  conversations: new RateLimiter({
    burst: 50,
    refillTime: MINUTE,
    newAccountFactor: 5,
    message: 'You have started a lot of conversations',
  }),

  /** Link previews, for which the server loads pages of other sites. */
  previews: new RateLimiter({ burst: 300, refillTime: 5 * SECOND }),

  /** Notifications from one user, per recipient and in total. Beyond the limit, actions succeed but nobody is notified. */
  notificationsToOne: new RateLimiter({ burst: 30, refillTime: 2 * MINUTE }),
  notifications: new RateLimiter({ burst: 3000, refillTime: 5 * SECOND, newAccountFactor: 5 }),

  /** Invitations by email. The burst lets an admin invite a whole club at once. */
  invitations: new RateLimiter({ burst: 3000, refillTime: 30 * SECOND, message: 'You have invited a lot of people' }),
  /** Emails that anybody can trigger, such as password resets, from one IP address. */
  emails: new RateLimiter({ burst: 1000, refillTime: 10 * SECOND }),
  /** Emails, or SMS to recruits, from one sender to one recipient. */
  emailsToOne: new RateLimiter({ burst: 5, refillTime: 5 * MINUTE }),
  /** Emails from all senders together to one recipient. Beyond the limit, they are dropped silently. */
  emailsToOneFromAll: new RateLimiter({ burst: 20, refillTime: 10 * MINUTE }),
  /** Notifications and other emails that the recipient hasn't requested, from one IP address. */
  allEmails: new RateLimiter({ burst: 20_000, refillTime: 5 * SECOND }),
  /**
   * SMS requested from one IP address. A class can sign up, log in again and change something at once, but one address can't use up the
   * totals below.
   */
  sms: new RateLimiter({ burst: 150, refillTime: 10 * MINUTE }),
  /** Codes for one number from one IP address, or from one browser that is known to the account. Correct codes are refunded. */
  codesToOne: new RateLimiter({ burst: 5, refillTime: 2 * HOUR, message: MANY_CODES }),
  /**
   * All codes for one number, including correct ones, so that no member can use up the SMS of the whole site. Those for known browsers are
   * counted separately, so that strangers can't lock out the owner. So are warnings.
   */
  codesToOneFromAll: new RateLimiter({ burst: 20, refillTime: HOUR, message: MANY_CODES }),
  /**
   * SMS from all senders together. Members have a limit of their own: strangers who request SMS to many unknown numbers can't keep them
   * from getting login codes.
   */
  smsToMembers: limitSmsPerDay(2000),
  smsToOthers: limitSmsPerDay(500),
  /** Warnings that a login has changed. Without a warning nothing changes, so codes don't count towards this limit. */
  smsWarnings: limitSmsPerDay(500),
  /** Wrong SMS codes from all browsers that aren't known to the account. Beyond the limit, a login there takes two codes. */
  wrongCodes: new RateLimiter({ burst: 100, refillTime: 15 * MINUTE }),

  /** Attempts to guess a code, per IP address. The burst is large enough for a school's first day. */
  codes: new RateLimiter({ burst: 300, refillTime: 30 * SECOND }),
  codeAvailability: new RateLimiter({ burst: 1000, refillTime: 5 * SECOND }),
  /** Checks whether an email or phone number is registered, from one IP address. */
  contactChecks: new RateLimiter({ burst: 1000, refillTime: 5 * SECOND }),
  /** Login attempts with a password, from one IP address or known browser: in total, and at one account. */
  passwords: new RateLimiter({ burst: 300, refillTime: 5 * SECOND }),
  passwordsOfOne: new RateLimiter({ burst: 5, refillTime: 20 * SECOND }),
}

/**
 * Keys of an account or code together with a caller: the IP address or browser from which the right password or code was entered. Failed
 * attempts by others at the same IP address don't lock these callers out.
 */
const trustedCallers = new Set<string>()

/**
 * An IPv6 caller is a /64 network, of which a rented server can have 65,536. So attempts are also counted per /48 network. Several
 * customers of a provider may share one, so it gets this many times the attempts of a single caller: "own" at one account, "shared" at all
 * accounts together.
 */
const NETWORK_FACTOR = { own: 4, shared: 30 }

/** The key with the caller's /48 network in place of the caller at its end. Undefined for IPv4. */
function networkOf(key: string) {
  const address = currentCaller()
  return address.includes(':') && key.endsWith(address) ? key.slice(0, key.lastIndexOf(':')) : undefined
}

/**
 * Against brute force: counts an attempt to guess a secret, such as a password. `secretKey` names the account and the caller, and is
 * counted by `ownLimiter`; `sharedKey` is the same for all accounts, and is counted by `sharedLimiter`. Callers who have succeeded before
 * are only limited by `ownLimiter`. Returns a function that refunds a successful attempt.
 */
export function countAttempt(secretKey: string, sharedLimiter: RateLimiter, sharedKey: string, ownLimiter?: RateLimiter) {
  const shared: [RateLimiter | undefined, string | undefined, number][] = [
    [sharedLimiter, sharedKey, 1],
    [sharedLimiter, networkOf(sharedKey), 1 / NETWORK_FACTOR.shared],
    [ownLimiter, networkOf(secretKey), 1 / NETWORK_FACTOR.own],
  ]
  const counted = trustedCallers.has(secretKey) ? [] : shared
  for (const [limiter, key, times] of counted) if (key) limiter?.consume(key, times)
  ownLimiter?.consume(secretKey)
  return () => {
    for (const [limiter, key, times] of counted) if (key) limiter?.refund(key, times)
    ownLimiter?.reset(secretKey)
    trustedCallers.delete(secretKey)
    trustedCallers.add(secretKey)
    if (trustedCallers.size > MAX_ENTRIES) trustedCallers.delete(trustedCallers.keys().next().value as string)
  }
}

/** Looks up a code. Unknown codes are rate limited per IP address, so that they can't be guessed. */
export function limitGuesses<Found>(code: string, find: () => Found): Found {
  const caller = currentCaller()
  const refund = countAttempt(`${code} ${caller}`, rateLimits.codes, caller)
  const found = find()
  if (found) refund()
  return found
}
