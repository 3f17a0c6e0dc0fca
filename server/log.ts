// Logs go to stderr: stdout is for the start-up message and the output of commands.

/** For events that the operator can act on. */
export const logInfo = (sentence: string) => console.error(new Date().toISOString(), sentence)

/** Logs the name of the failed operation, but not its input: user data doesn't belong in the log. */
export const logError = (asked: string, error: unknown) => console.error(new Date().toISOString(), asked, error)
