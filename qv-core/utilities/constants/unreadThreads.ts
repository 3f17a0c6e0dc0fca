/** Asks for the conversations with something to read, so many that their number is true. */
export const UNREAD_THREADS = { threadLimit: 100, messageLimit: 0, hasUnreadMessages: true }
