import { RateLimitError } from '../errors'
import { currentCaller } from '../http/caller'
import { settings } from '../settings'
import type { UserRecord } from '../store/records'
import { ensureWriter } from '../store/writer'

const MAX_REMEMBERED = 100_000

interface RateLimit {
  /** So many times are free, and one more comes back with each pause. */
  burst: number
  refillTime: number
  /** How much more each time counts for visitors, and on somebody's first day. */
  newcomerFactor?: number
  /** A class has one address: all who come from a place may do together what so many people may. */
  addressFactor?: number
  message?: string
}

const SECOND = 1000
const MINUTE = 60 * SECOND
const HOUR = 60 * MINUTE
const DAY = 24 * HOUR

export const isNewcomer = (user: UserRecord | undefined) => !user || user.created > Date.now() - DAY

/** Holds back what is done too often. */
export class RateLimiter {
  /** When all times will have come back, by who does it or to whom. */
  private readonly fullAt = new Map<string, number>()

  constructor(private readonly limits: RateLimit) {}

  /** How many times are left at the moment. */
  remaining(key: string, now = performance.now()) {
    ensureWriter()
    const { burst, refillTime } = this.limits
    return burst - Math.max((this.fullAt.get(key) ?? 0) - now, 0) / refillTime
  }

  /** Milliseconds until so many times are left. */
  waitTime(key: string, times = 1, now = performance.now()) {
    return Math.max((times - this.remaining(key, now)) * this.limits.refillTime, 0)
  }

  record(key: string, times = 1, now = performance.now()) {
    ensureWriter()
    const rested = Math.max(this.fullAt.get(key) ?? 0, now)
    this.fullAt.delete(key)
    this.fullAt.set(key, rested + times * this.limits.refillTime)
    if (this.fullAt.size > MAX_REMEMBERED) this.fullAt.delete(this.fullAt.keys().next().value as string)
  }

  /** Counts one more time, or says how long to wait. */
  consume(key: string, times = 1, now = performance.now()) {
    // What the server does by itself is never too often.
    if (!currentCaller()) return
    const { message = 'Too many attempts' } = this.limits
    const seconds = Math.ceil(this.waitTime(key, times, now) / SECOND)
    const wait = seconds < 100 ? `${seconds} seconds` : `${Math.ceil(seconds / 60)} minutes`
    if (seconds > 0) throw new RateLimitError(`${message}. Please try again in ${wait}.`)
    this.record(key, times, now)
  }

  /** The same for what a person does, or a visitor, and for everybody at his place. Nobody is new where he looks after things. */
  consumeFor(user: UserRecord | undefined, times = 1, isAdmin = false) {
    if (user?.isUserSuperAdmin) return
    const isNew = isNewcomer(user) && !isAdmin
    const counted = isNew ? times * (this.limits.newcomerFactor ?? 1) : times
    this.consume(user?._id ?? `visitors from ${currentCaller()}`, counted)
    // Somebody can have many new accounts, with which he must not hold back all others at his place.
    this.consume(isNew ? `newcomers from ${currentCaller()}` : currentCaller(), counted / (this.limits.addressFactor ?? 30))
  }

  /** Counts one more time where there is one left; for what is left out in silence. */
  tryConsume(key: string, user?: UserRecord) {
    const times = user && isNewcomer(user) ? (this.limits.newcomerFactor ?? 1) : 1
    if (currentCaller() && this.remaining(key) < times) return false
    this.record(key, times)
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

/** All that is held back. Nobody who only lives here comes near any of it, not even a class behind one address. */
export const rateLimits = {
  uploadedBytes: new RateLimiter({
    burst: daily,
    refillTime: DAY / daily,
    newcomerFactor: 2,
    addressFactor: 5,
    message: 'You have uploaded a lot of files',
  }),

  /** A book has a million. Files leave the last of the disk to them, which somebody could fill. */
  writtenCharacters: new RateLimiter({
    burst: 100_000_000,
    refillTime: DAY / 100_000_000,
    addressFactor: 10,
    message: 'You have written a lot',
  }),
  accounts: new RateLimiter({ burst: 1000, refillTime: 10 * SECOND, message: 'A lot of people have signed up from here' }),
  /** Everything that is changed; of `visible` others see or hear something. See `limits/mutationLimits.ts`. */
  changes: new RateLimiter({ burst: 3000, refillTime: SECOND / 5, message: 'You have made a lot of changes' }),
  visible: new RateLimiter({ burst: 400, refillTime: 5 * SECOND, newcomerFactor: 2, message: 'You have done a lot' }),
  posts: new RateLimiter({ burst: 100, refillTime: MINUTE, newcomerFactor: 5, message: 'You have posted a lot' }),
  comments: new RateLimiter({ burst: 100, refillTime: 10 * SECOND, newcomerFactor: 5, message: 'You have written a lot' }),
  messages: new RateLimiter({ burst: 200, refillTime: SECOND, newcomerFactor: 5, message: 'You have written a lot' }),
  conversations: new RateLimiter({
    burst: 50,
    refillTime: MINUTE,
    newcomerFactor: 5,
    message: 'You have started a lot of conversations',
  }),

  /** Pages of other sites that are read in our name. */
  previews: new RateLimiter({ burst: 300, refillTime: 5 * SECOND }),

  /** Notices in somebody's name: at one door, and at all. Who does more is not refused, but nobody hears of it. */
  notificationsToOne: new RateLimiter({ burst: 30, refillTime: 2 * MINUTE }),
  notifications: new RateLimiter({ burst: 3000, refillTime: 5 * SECOND, newcomerFactor: 5 }),

  /** Letters in somebody's name; a whole club can be invited at once. */
  invitations: new RateLimiter({ burst: 3000, refillTime: 30 * SECOND, message: 'You have invited a lot of people' }),
  emails: new RateLimiter({ burst: 1000, refillTime: 10 * SECOND }),
  emailsToOne: new RateLimiter({ burst: 5, refillTime: 5 * MINUTE }),
  /** Whoever has so many already needs no further one. */
  emailsToOneFromAll: new RateLimiter({ burst: 20, refillTime: 10 * MINUTE }),
  allEmails: new RateLimiter({ burst: 20_000, refillTime: 5 * SECOND }),
  sms: new RateLimiter({ burst: 50, refillTime: MINUTE }),
  /** Each of them costs the town something. */
  allSms: new RateLimiter({ burst: 500, refillTime: 20 * SECOND, message: 'A great many text messages have been sent' }),

  /** What can be guessed, by the place from which it is tried. The free tries are those of a school on its first day. */
  codes: new RateLimiter({ burst: 300, refillTime: 30 * SECOND }),
  codeAvailability: new RateLimiter({ burst: 1000, refillTime: 5 * SECOND }),
  /** Whether an address has an account. Without an answer a form goes on: it is looked at again when the account is made. */
  emailAvailability: new RateLimiter({ burst: 1000, refillTime: 5 * SECOND }),
  passwords: new RateLimiter({ burst: 300, refillTime: 5 * SECOND }),
  passwordsOfOne: new RateLimiter({ burst: 5, refillTime: 20 * SECOND }),
  /** Codes by SMS, which have four digits: those that one place has sent to a number, and all others together. */
  smsToOne: new RateLimiter({ burst: 5, refillTime: 2 * HOUR }),
  smsFromAll: new RateLimiter({ burst: 20, refillTime: HOUR }),
  /** Wrong codes of one place, at one number and at all. */
  smsTriesAtOne: new RateLimiter({ burst: 10, refillTime: 20 * MINUTE }),
  smsTries: new RateLimiter({ burst: 50, refillTime: 10 * MINUTE }),
}

/** What was right, and from where: it stays open there, whatever others try. */
const trustedCallers = new Set<string>()

/**
 * A rented server has 65,536 places of the long kind. So has a provider for its customers: together they may try at one
 * account, and at all, what so many of them may alone.
 */
const NETWORK = { one: 4, all: 30 }

/** For what stands with the caller's place at its end: the same with the network around that. */
function networkOf(key: string) {
  const place = currentCaller()
  return place.includes(':') && key.endsWith(place) ? key.slice(0, key.lastIndexOf(':')) : undefined
}

/**
 * Counts a try at something that can be guessed, such as a password: together with all others, unless the same was right
 * from there before, and by itself. Gives the way to say that it was right.
 */
export function countAttempt(what: string, all: RateLimiter, together: string, own?: RateLimiter) {
  const shared: [RateLimiter | undefined, string | undefined, number][] = [
    [all, together, 1],
    [all, networkOf(together), 1 / NETWORK.all],
    [own, networkOf(what), 1 / NETWORK.one],
  ]
  const counted = trustedCallers.has(what) ? [] : shared
  for (const [limiter, key, times] of counted) if (key) limiter?.consume(key, times)
  own?.consume(what)
  return () => {
    for (const [limiter, key, times] of counted) if (key) limiter?.refund(key, times)
    own?.reset(what)
    trustedCallers.delete(what)
    trustedCallers.add(what)
    if (trustedCallers.size > MAX_REMEMBERED) trustedCallers.delete(trustedCallers.keys().next().value as string)
  }
}

/** What a code has found. Who finds nothing too often has to wait, so that no code is found by trying. */
export function limitGuesses<Found>(code: string, find: () => Found): Found {
  const caller = currentCaller()
  const welcome = countAttempt(`${code} ${caller}`, rateLimits.codes, caller)
  const found = find()
  if (found) welcome()
  return found
}
