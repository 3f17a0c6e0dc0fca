import { Refusal } from '../refusal'

export class TimeIsUp extends Refusal {}

let end = Number.POSITIVE_INFINITY

/** Lets something read for so many milliseconds at most. */
export function readFor<Result>(time: number, read: () => Result): Result {
  end = performance.now() + time
  try {
    return read()
  } finally {
    end = Number.POSITIVE_INFINITY
  }
}

/** Whatever may go through very many records asks this now and then. */
export function demandReadingTime() {
  if (performance.now() >= end) throw new TimeIsUp('This request asks for too much at once.')
}
