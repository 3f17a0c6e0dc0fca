import { demand } from '../refusal'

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
export const demandReadingTime = () => demand(performance.now() < end, 'This asks for too much at once.')
