import { UserError } from '../errors'

/** Whether the current query needs the writer. Undefined in the writer itself. */
let isWriterNeeded: boolean | undefined

/** Called before writes, rate limits and whatever else only the writer can do. In a reader thread, the query then runs on the writer. */
export function ensureWriter() {
  if (isWriterNeeded === undefined) return
  isWriterNeeded = true
  // A `UserError`, because all other errors are logged.
  throw new UserError('Only the writer can do this.')
}

export const startReaderQuery = () => {
  isWriterNeeded = false
}

export const neededWriter = () => isWriterNeeded
