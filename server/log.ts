// The log goes to the error output: what the server says when it starts, and what a command answers, is for whoever called it.

/** Something that whoever looks after the server can do something about. */
export const logInfo = (sentence: string) => console.error(new Date().toISOString(), sentence)

/** What went wrong, and what was asked: by its name alone, since what people send belongs in no log. */
export const logError = (asked: string, error: unknown) => console.error(new Date().toISOString(), asked, error)
