const FREE_TRIES = 5
const LONGEST_WAIT = 30_000
const REMEMBERED = 10_000

const tries = new Map<string, { count: number; last: number }>()

/**
 * Counts a try at a password and gives the seconds to wait when it comes too early. Each try after the first few
 * waits longer, but never long: nobody can lock another person out.
 */
export function secondsToWait(key: string, now = Date.now()): number {
  const { count, last } = tries.get(key) ?? { count: 0, last: 0 }
  const wait = count < FREE_TRIES ? 0 : Math.min(1000 * 2 ** (count - FREE_TRIES), LONGEST_WAIT)
  if (now < last + wait) return Math.ceil((last + wait - now) / 1000)
  tries.delete(key)
  tries.set(key, { count: count + 1, last: now })
  if (tries.size > REMEMBERED) tries.delete(tries.keys().next().value as string)
  return 0
}

export const forgetTries = (key: string) => tries.delete(key)
