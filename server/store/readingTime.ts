import { Refusal } from '../refusal'
import { workNow } from '../workClock'

export class TimeIsUp extends Refusal {}

let end = Number.POSITIVE_INFINITY

/** Lets something read for so many milliseconds at most. */
export function readFor<Result>(time: number, read: () => Result): Result {
  end = workNow() + time
  try {
    return read()
  } finally {
    end = Number.POSITIVE_INFINITY
  }
}

/** Whatever may go through very many records asks this now and then. */
export function demandReadingTime() {
  if (workNow() >= end) throw new TimeIsUp('This request asks for too much at once.')
}
