import { isDiskFull } from './errors'

// Logs go to stderr: stdout is for the start-up message and the output of commands.

// If the process that reads the log has ended, writing fails. Logging that error would fail too, in an endless loop.
for (const stream of [process.stdout, process.stderr]) stream.on('error', () => {})

/** For events that the operator can act on. */
export const logInfo = (sentence: string) => console.error(new Date().toISOString(), sentence)

/** A full disk makes nearly everything fail, so it is only logged this often, in ms. */
const DISK_FULL_INTERVAL = 10 * 60_000
let diskFullLoggedAt = 0

/** Logs the name of the failed operation, but not its input: user data doesn't belong in the log. */
export function logError(operation: string, error: unknown) {
  if (!isDiskFull(error)) return console.error(new Date().toISOString(), operation, error)
  if (Date.now() - diskFullLoggedAt < DISK_FULL_INTERVAL) return
  diskFullLoggedAt = Date.now()
  logInfo('The disk is full. Nothing can be saved until there is free space again.')
}
