// The ids for mentioning everyone in a conversation, or the admins of its group.
export const MENTION_ALL = 'MENTION_ALL'
export const MENTION_ADMINS = 'MENTION_ADMINS'
