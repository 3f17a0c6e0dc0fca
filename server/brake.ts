import { callerNow } from './http/caller'
import type { UserRecord } from './records'
import { TooOften } from './refusal'
import { settings } from './settings'
import { demandWriter } from './store/writer'

const REMEMBERED = 100_000

interface Limits {
  /** So many times are free, and one more comes back with each pause. */
  times: number
  pause: number
  /** How much more each time counts for visitors, and on somebody's first day. */
  forNewcomers?: number
  /** A class has one address: all who come from a place may do together what so many people may. */
  atOnePlace?: number
  says?: string
}

const SECOND = 1000
const MINUTE = 60 * SECOND
const HOUR = 60 * MINUTE
const DAY = 24 * HOUR

export const isNewcomer = (user: UserRecord | undefined) => !user || user.created > Date.now() - DAY

/** Holds back what is done too often. */
export class Brake {
  /** When all times will have come back, by who does it or to whom. */
  private readonly rested = new Map<string, number>()

  constructor(private readonly limits: Limits) {}

  /** How many times are left at the moment. */
  left(key: string, now = performance.now()) {
    demandWriter()
    const { times, pause } = this.limits
    return times - Math.max((this.rested.get(key) ?? 0) - now, 0) / pause
  }

  /** Milliseconds until so many times are left. */
  wait(key: string, times = 1, now = performance.now()) {
    return Math.max((times - this.left(key, now)) * this.limits.pause, 0)
  }

  count(key: string, times = 1, now = performance.now()) {
    demandWriter()
    const rested = Math.max(this.rested.get(key) ?? 0, now)
    this.rested.delete(key)
    this.rested.set(key, rested + times * this.limits.pause)
    if (this.rested.size > REMEMBERED) this.rested.delete(this.rested.keys().next().value as string)
  }

  /** Counts one more time, or says how long to wait. */
  take(key: string, times = 1, now = performance.now()) {
    // What the server does by itself is never too often.
    if (!callerNow()) return
    const { says = 'Too many attempts' } = this.limits
    const seconds = Math.ceil(this.wait(key, times, now) / SECOND)
    const wait = seconds < 100 ? `${seconds} seconds` : `${Math.ceil(seconds / 60)} minutes`
    if (seconds > 0) throw new TooOften(`${says}. Please try again in ${wait}.`)
    this.count(key, times, now)
  }

  /** The same for what a person does, or a visitor, and for everybody at his place. Nobody is new where he looks after things. */
  takeFor(user: UserRecord | undefined, times = 1, looksAfterIt = false) {
    if (user?.isUserSuperAdmin) return
    const isNew = isNewcomer(user) && !looksAfterIt
    const counted = isNew ? times * (this.limits.forNewcomers ?? 1) : times
    this.take(user?._id ?? `visitors from ${callerNow()}`, counted)
    // Somebody can have many new accounts, with which he must not hold back all others at his place.
    this.take(isNew ? `newcomers from ${callerNow()}` : callerNow(), counted / (this.limits.atOnePlace ?? 30))
  }

  /** Counts one more time where there is one left; for what is left out in silence. */
  allows(key: string, user?: UserRecord) {
    const times = user && isNewcomer(user) ? (this.limits.forNewcomers ?? 1) : 1
    if (callerNow() && this.left(key) < times) return false
    this.count(key, times)
    return true
  }

  giveBack(key: string, times = 1) {
    this.count(key, -times)
  }

  forget(key: string) {
    this.rested.delete(key)
  }
}

const { daily } = settings.uploads

/** All that is held back. Nobody who only lives here comes near any of it, not even a class behind one address. */
export const brakes = {
  uploadedBytes: new Brake({
    times: daily,
    pause: DAY / daily,
    forNewcomers: 2,
    atOnePlace: 5,
    says: 'You have uploaded a great many files',
  }),

  /** A book has a million. Files leave the last of the disk to them, which somebody could fill. */
  writtenLetters: new Brake({ times: 100_000_000, pause: DAY / 100_000_000, atOnePlace: 10, says: 'You have written a great deal' }),
  accounts: new Brake({ times: 1000, pause: 10 * SECOND, says: 'A great many people have signed up from here' }),
  /** Everything that is changed; of `heard` others see or hear something. See `howOften.ts`. */
  changes: new Brake({ times: 3000, pause: SECOND / 5, says: 'You have changed a great deal' }),
  heard: new Brake({ times: 400, pause: 5 * SECOND, forNewcomers: 2, says: 'You have done a great deal' }),
  posts: new Brake({ times: 100, pause: MINUTE, forNewcomers: 5, says: 'You have posted a great deal' }),
  comments: new Brake({ times: 100, pause: 10 * SECOND, forNewcomers: 5, says: 'You have written a great deal' }),
  messages: new Brake({ times: 200, pause: SECOND, forNewcomers: 5, says: 'You have written a great deal' }),
  conversations: new Brake({ times: 50, pause: MINUTE, forNewcomers: 5, says: 'You have started a great many conversations' }),

  /** Pages of other sites that are read in our name. */
  previews: new Brake({ times: 300, pause: 5 * SECOND }),

  /** Notices in somebody's name: at one door, and at all. Who does more is not refused, but nobody hears of it. */
  ringsAtOne: new Brake({ times: 30, pause: 2 * MINUTE }),
  rings: new Brake({ times: 3000, pause: 5 * SECOND, forNewcomers: 5 }),

  /** Letters in somebody's name; a whole club can be invited at once. */
  invitations: new Brake({ times: 3000, pause: 30 * SECOND, says: 'You have invited a great many people' }),
  letters: new Brake({ times: 1000, pause: 10 * SECOND }),
  lettersToOne: new Brake({ times: 5, pause: 5 * MINUTE }),
  /** Whoever has so many already needs no further one. */
  lettersToOneFromAll: new Brake({ times: 20, pause: 10 * MINUTE }),
  allMail: new Brake({ times: 20_000, pause: 5 * SECOND }),
  textMessages: new Brake({ times: 50, pause: MINUTE }),
  /** Each of them costs the town something. */
  allTextMessages: new Brake({ times: 500, pause: 20 * SECOND, says: 'A great many text messages have been sent' }),

  /** What can be guessed, by the place from which it is tried. The free tries are those of a school on its first day. */
  codes: new Brake({ times: 300, pause: 30 * SECOND }),
  freeCodes: new Brake({ times: 1000, pause: 5 * SECOND }),
  passwords: new Brake({ times: 300, pause: 5 * SECOND }),
  passwordsOfOne: new Brake({ times: 5, pause: 20 * SECOND }),
  /** Codes by SMS, which have four digits: those that one place has sent to a number, and all others together. */
  smsToOne: new Brake({ times: 5, pause: 2 * HOUR }),
  smsFromAll: new Brake({ times: 20, pause: HOUR }),
  /** Wrong codes of one place, at one number and at all. */
  smsTriesAtOne: new Brake({ times: 10, pause: 20 * MINUTE }),
  smsTries: new Brake({ times: 50, pause: 10 * MINUTE }),
}

/** What was right, and from where: it stays open there, whatever others try. */
const known = new Set<string>()

/**
 * A rented server has 65,536 places of the long kind. So has a provider for its customers: together they may try at one
 * account, and at all, what so many of them may alone.
 */
const NETWORK = { one: 4, all: 30 }

/** For what stands with the caller's place at its end: the same with the network around that. */
function aroundPlace(key: string) {
  const place = callerNow()
  return place.includes(':') && key.endsWith(place) ? key.slice(0, key.lastIndexOf(':')) : undefined
}

/**
 * Counts a try at something that can be guessed, such as a password: together with all others, unless the same was right
 * from there before, and by itself. Gives the way to say that it was right.
 */
export function countTry(what: string, all: Brake, together: string, own?: Brake) {
  const shared: [Brake | undefined, string | undefined, number][] = [
    [all, together, 1],
    [all, aroundPlace(together), 1 / NETWORK.all],
    [own, aroundPlace(what), 1 / NETWORK.one],
  ]
  const counted = known.has(what) ? [] : shared
  for (const [brake, key, times] of counted) if (key) brake?.take(key, times)
  own?.take(what)
  return () => {
    for (const [brake, key, times] of counted) if (key) brake?.giveBack(key, times)
    own?.forget(what)
    known.delete(what)
    known.add(what)
    if (known.size > REMEMBERED) known.delete(known.keys().next().value as string)
  }
}

/** What a code has found. Who finds nothing too often has to wait, so that no code is found by trying. */
export function guessed<Found>(code: string, find: () => Found): Found {
  const caller = callerNow()
  const welcome = countTry(`${code} ${caller}`, brakes.codes, caller)
  const found = find()
  if (found) welcome()
  return found
}
