// Levels, channels, targets and actions of notifications, with the values that the API uses.

export const NOTIFICATION_LEVELS = { OFF: 'OFF', ON: 'ON', MENTION: 'MENTION' } as const

export const NOTIFICATION_CHANNELS = { PUBSUB: 'PUBSUB', PUSH: 'PUSH' } as const

export const NOTIFICATION_TARGET_TYPES = {
  USER: 'USER',
  GROUP: 'GROUP',
  COMMENT: 'COMMENT',
  CONTENT_CARD: 'CONTENT_CARD',
  MESSAGE_THREAD: 'MESSAGE_THREAD',
} as const
export type NotificationTargetType = keyof typeof NOTIFICATION_TARGET_TYPES

export const NOTIFICATION_ACTIONS = {
  CREATE: 'CREATE',
  UPDATE: 'UPDATE',
  DELETE: 'DELETE',
  USER_REQUEST_CONNECTION: 'requestConnection',
  USER_CANCEL_REQUEST_CONNECTION: 'cancelRequestConnection',
  USER_ACCEPT_CONNECTION: 'acceptConnection',
  USER_REJECT_CONNECTION: 'rejectConnection',
  USER_DISCONNECT: 'disconnect',
  ROLE_ADMIN_PROMOTION: 'roleAdminPromotion',
  CARD_VOTE_ADDED: 'voteAdded',
  DASHFEED_PUSHED: 'dashfeedPushed',
  ATTACHED_CARD_CHAPTER: 'attachedCardToChapter',
  ADMIN_ANNOUNCEMENT: 'adminAnnouncement',
  MISSED_PLEDGE: 'missedPledgeCommitment',
  CARD_ACCESS_REQUEST: 'cardAccessRequest',
  ELECTION_START: 'electionStart',
  ELECTION_REMINDER: 'electionReminder',
  ELECTION_END: 'electionEnd',
  GROUP_ACCESS_REQUEST: 'groupAccessRequest',
  GROUP_INVITE_REQUEST: 'groupInviteRequest',
  NEW_MESSAGE: 'newMessage',
  GROUP_INVITE_ACCEPTED: 'groupInviteAccepted',
  GROUP_ACCESS_APPROVED: 'groupAccessApproved',
  GROUP_ADMIN_PROMOTED: 'groupAdminPromoted',
  NEW_APPLICATION: 'newApplication',
  POSTING_CLOSED: 'postingClosed',
  APPLICATION_ACCEPTED: 'applicationAccepted',
  APPLICATION_REJECTED: 'applicationRejected',
  MOBILIZATION_EFFORT_COMPLETE: 'mobilizationEffortComplete',
  MOBILIZATION_COMPLETE: 'mobilizationComplete',
  UNREAD_MESSAGES_NUDGE: 'unreadMessagesNudge',
  MISSED_PLEDGE_COMMITMENT: 'missedPledgeCommitment',
} as const
type ActionKey = keyof typeof NOTIFICATION_ACTIONS

/** The actions for each type of target. */
export const NOTIFICATION_ACTIONS_BY_TARGET: Partial<Record<NotificationTargetType, readonly ActionKey[]>> = {
  USER: [
    'USER_REQUEST_CONNECTION',
    'USER_CANCEL_REQUEST_CONNECTION',
    'USER_ACCEPT_CONNECTION',
    'USER_REJECT_CONNECTION',
    'USER_DISCONNECT',
  ],
  GROUP: [
    'GROUP_ACCESS_REQUEST',
    'GROUP_INVITE_REQUEST',
    'GROUP_INVITE_ACCEPTED',
    'GROUP_ACCESS_APPROVED',
    'GROUP_ADMIN_PROMOTED',
    'ROLE_ADMIN_PROMOTION',
    'ADMIN_ANNOUNCEMENT',
    'DASHFEED_PUSHED',
    'MISSED_PLEDGE',
  ],
  CONTENT_CARD: [
    'CARD_VOTE_ADDED',
    'CARD_ACCESS_REQUEST',
    'ATTACHED_CARD_CHAPTER',
    'ELECTION_START',
    'ELECTION_REMINDER',
    'ELECTION_END',
    'CREATE',
    'UPDATE',
    'DELETE',
  ],
  MESSAGE_THREAD: ['NEW_MESSAGE'],
}
