import { UserError } from '../errors'
import { workTime } from '../scheduling/workClock'

export const TOO_LARGE = 'This request asks for too much at once.'

export class ReadTimeout extends UserError {}

let deadline = Number.POSITIVE_INFINITY

/** Runs synchronous work that may read for at most `time` ms. */
export function withReadTimeout<Result>(time: number, read: () => Result): Result {
  deadline = workTime() + time
  try {
    return read()
  } finally {
    deadline = Number.POSITIVE_INFINITY
  }
}

/** Throws once the time is up. Loops over many records call it regularly. */
export function ensureReadTime() {
  if (workTime() >= deadline) throw new ReadTimeout(TOO_LARGE)
}
