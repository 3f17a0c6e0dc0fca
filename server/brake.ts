import { callerNow } from './http/caller'
import { TooOften } from './refusal'

const REMEMBERED = 100_000

/** Holds back what is done too often: so many times are free, and one more comes back with each pause. */
export class Brake {
  /** When all times will have come back, by who does it or to whom. */
  private readonly rested = new Map<string, number>()

  constructor(
    private readonly times: number,
    private readonly pause: number,
  ) {}

  /** Counts one more time, or says how long to wait. */
  take(key: string, now = Date.now()) {
    // What the server does by itself is never too often.
    if (!callerNow()) return
    const rested = Math.max(this.rested.get(key) ?? 0, now)
    const seconds = Math.ceil((rested - now - (this.times - 1) * this.pause) / 1000)
    const wait = seconds < 100 ? `${seconds} seconds` : `${Math.ceil(seconds / 60)} minutes`
    if (seconds > 0) throw new TooOften(`Too many attempts. Please try again in ${wait}.`)
    this.rested.delete(key)
    this.rested.set(key, rested + this.pause)
    if (this.rested.size > REMEMBERED) this.rested.delete(this.rested.keys().next().value as string)
  }

  giveBack(key: string) {
    this.rested.set(key, (this.rested.get(key) ?? 0) - this.pause)
  }

  forget(key: string) {
    this.rested.delete(key)
  }
}

const guesses = new Brake(60, 2 * 60_000)

/** What a code has found. Who finds nothing too often has to wait, so that no code is found by trying. */
export function guessed<Found>(find: () => Found): Found {
  const caller = callerNow()
  guesses.take(caller)
  const found = find()
  if (found) guesses.giveBack(caller)
  return found
}
