import { TooOften } from '../refusal'
import { callerNow } from './caller'

/** Bytes that the server keeps in memory for all who come from one place. Six hundred pages of a school are open with half of it. */
const MOST = 64_000_000

const held = new Map<string, number>()

function change(caller: string, bytes: number) {
  const sum = (held.get(caller) ?? 0) + bytes
  if (sum > 0) held.set(caller, sum)
  else held.delete(caller)
}

/** Counts what is kept for a caller, such as an answer on its way, until it is let go. */
export function hold(bytes: number, caller = callerNow()) {
  change(caller, bytes)
  return () => change(caller, -bytes)
}

/** What to say to somebody for whom too much is kept already. */
export const noRoom = (caller = callerNow()) =>
  (held.get(caller) ?? 0) > MOST ? new TooOften('Very much has been asked from here at once. Please try again soon.') : undefined
