const DAY = 24 * 60 * 60_000
const REMEMBERED = 10_000

const sent = new Map<string, { bytes: number; since: number }>()

/** Counts what somebody sends, and tells whether it is within so many bytes a day. */
export function isWithinAllowance(caller: string, bytes: number, most: number, now = Date.now()): boolean {
  const known = sent.get(caller)
  const today = known && known.since > now - DAY ? known : { bytes: 0, since: now }
  if (today.bytes + bytes > most) return false
  sent.delete(caller)
  sent.set(caller, { ...today, bytes: today.bytes + bytes })
  if (sent.size > REMEMBERED) sent.delete(sent.keys().next().value as string)
  return true
}
