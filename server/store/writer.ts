import { isMainThread } from 'node:worker_threads'
import { Refusal } from '../refusal'

let isNeeded = false

/** For what can only be done in one place: to write, to count how often somebody tries something. A reader leaves such a question to the writer. */
export function demandWriter() {
  if (isMainThread) return
  isNeeded = true
  // No fault, so that the log says nothing of it.
  throw new Refusal('A reader does nothing but read.')
}

export const expectNoWriter = () => {
  isNeeded = false
}

export const neededWriter = () => isNeeded
