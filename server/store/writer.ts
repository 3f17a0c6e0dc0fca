import { UserError } from '../errors'

/** Whether the question that a reader answers is one for the writer. Whoever reads no questions is the writer. */
let isWriterNeeded: boolean | undefined

/** For what can only be done in one place: to write, to count how often somebody tries something. A reader leaves such a question to the writer. */
export function ensureWriter() {
  if (isWriterNeeded === undefined) return
  isWriterNeeded = true
  // No fault, so that the log says nothing of it.
  throw new UserError('A reader does nothing but read.')
}

export const startReaderQuery = () => {
  isWriterNeeded = false
}

export const neededWriter = () => isWriterNeeded
