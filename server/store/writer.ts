import { Refusal } from '../refusal'

/** Whether the question that a reader answers is one for the writer. Whoever reads no questions is the writer. */
let isForWriter: boolean | undefined

/** For what can only be done in one place: to write, to count how often somebody tries something. A reader leaves such a question to the writer. */
export function demandWriter() {
  if (isForWriter === undefined) return
  isForWriter = true
  // No fault, so that the log says nothing of it.
  throw new Refusal('A reader does nothing but read.')
}

export const beginReading = () => {
  isForWriter = false
}

export const neededWriter = () => isForWriter
