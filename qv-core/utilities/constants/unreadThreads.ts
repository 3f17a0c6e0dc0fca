/** Variables of the query for unread conversations. The limit is high enough to count them. */
export const UNREAD_THREADS = { threadLimit: 100, messageLimit: 0, hasUnreadMessages: true }
