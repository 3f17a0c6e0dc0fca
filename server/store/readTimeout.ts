import { UserError } from '../errors'
import { workTime } from '../scheduling/workClock'

export class ReadTimeout extends UserError {}

let deadline = Number.POSITIVE_INFINITY

/** Lets something read for so many milliseconds at most. */
export function withReadTimeout<Result>(time: number, read: () => Result): Result {
  deadline = workTime() + time
  try {
    return read()
  } finally {
    deadline = Number.POSITIVE_INFINITY
  }
}

/** Whatever may go through very many records asks this now and then. */
export function ensureReadTime() {
  if (workTime() >= deadline) throw new ReadTimeout('This request asks for too much at once.')
}
