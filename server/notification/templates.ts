import type { NotificationType } from 'qv-core/graphql/generated/schemaTypes'
import { cardHref } from '../card/card'
import { escapeMarkdown, previewOf } from '../input/plainText'
import type { CardRecord, GroupRecord, UserRecord } from '../store/records'
import type { Target } from './notificationRecords'

/** The content of a notification, in markdown, and the link that it opens. */
export interface NotificationContent {
  target?: Target
  title?: string | null
  subtitle?: string | null
  body?: string | null
  link?: string | null
  /** A new notification replaces the previous one with the same key. */
  key?: string
  /** Keep an earlier notification with the same key instead. */
  isSentOnce?: boolean
  repeats?: string
  /** Reports of abuse arrive even if the recipient has turned off all notifications. */
  isReport?: boolean
  /** Whether the recipient is mentioned by name. Some users only want notifications about that. */
  mentionsRecipient?: boolean
}

type Actor = UserRecord | null | undefined
interface ByPerson {
  actor: UserRecord
}
interface AboutGroup {
  actor?: Actor
  group: GroupRecord
}
interface AboutCard {
  /** Null for anonymous posts. */
  actor?: Actor
  card: CardRecord
}

const bold = (text: string | null | undefined, fallback: string) => (text?.trim() ? `**${escapeMarkdown(text.trim())}**` : fallback)
const actorName = (person: Actor) => bold(person?.profile.full_name, 'Somebody')
const nameOf = (group: GroupRecord) => bold(group.profile.full_name, 'a group')
/** Without a title, the first words are quoted. They become part of a sentence, so their full stop is removed. */
const titleOf = (card: CardRecord) => bold(card.title || previewOf(card.body, 60).replace(/(?<!\.)\.$/, ''), 'a post')

const user = ({ _id }: UserRecord): Target => ({ collection: 'USER', id: _id })
const group = ({ _id }: GroupRecord): Target => ({ collection: 'GROUP', id: _id })
const card = ({ _id }: CardRecord): Target => ({ collection: 'CONTENT_CARD', id: _id })

/** A link that contains the data for the notification's own buttons. */
export const actionLink = (keyword: string, data: object) => `custom:${keyword}:${JSON.stringify(data)}`

const aboutPerson = (sentence: string) => (about: ByPerson) => ({
  target: user(about.actor),
  body: `${actorName(about.actor)} ${sentence}`,
  link: `/u/${about.actor._id}`,
  key: about.actor._id,
})

const aboutGroup = (sentence: (about: AboutGroup) => string) => (about: AboutGroup) => ({
  target: group(about.group),
  body: sentence(about),
  link: `/g/${about.group._id}`,
})

const aboutCard = (sentence: (about: AboutCard) => string) => (about: AboutCard) => ({
  target: card(about.card),
  body: sentence(about),
  link: cardHref(about.card),
})

interface AboutComment extends AboutCard {
  comment: { _id: string; parentId: string | null }
  preview: string
}

/** The target is the top-level comment, so that a whole exchange can be muted. */
const comment = (about: AboutComment): NotificationContent => ({
  target: { collection: 'COMMENT', id: about.comment.parentId ?? about.comment._id },
  body: `${actorName(about.actor)} commented on ${titleOf(about.card)}: ${escapeMarkdown(about.preview)}`,
  link: actionLink('appendQueryParam', {
    params: {
      showComments: about.card.url,
      comment: about.comment.parentId ?? about.comment._id,
      ...(about.comment.parentId && { reply: about.comment._id }),
    },
  }),
  repeats: about.comment._id,
})

const mention = (about: AboutCard): NotificationContent => ({
  ...aboutCard(() => `${actorName(about.actor)} mentioned you in ${titleOf(about.card)}.`)(about),
  repeats: about.card._id,
})

/** The notification templates by type. `recipient` is the recipient's id. */
export const templates = {
  requestConnection: aboutPerson('would like to connect with you.'),
  acceptConnection: aboutPerson('is now connected with you.'),

  groupAccessRequest: (about: ByPerson & AboutGroup & { notice?: string | null }) => ({
    target: group(about.group),
    body: `${actorName(about.actor)} would like to join ${nameOf(about.group)}.${about.notice ? ` ${about.notice}` : ''}`,
    link: actionLink('groupAccessRequest', { _id: about.actor._id, groupId: about.group._id, role: 'member' }),
    key: `${about.group._id}:${about.actor._id}`,
  }),
  /** With `toBuy`, the person is invited to buy a membership. */
  groupInviteRequest: (about: AboutGroup & { role?: string | null; toBuy?: boolean }, recipient: string) => ({
    target: group(about.group),
    body: `${actorName(about.actor)} invites you to join ${nameOf(about.group)}.`,
    link: actionLink(about.toBuy ? 'groupRequestAccessToPurchase' : 'groupInviteRequest', {
      _id: recipient,
      groupId: about.group._id,
      role: about.role ?? 'member',
    }),
    key: about.group._id,
  }),
  groupInviteAccepted: (about: AboutGroup & { isAdmin: boolean }) =>
    aboutGroup(() => `${actorName(about.actor)} has joined ${nameOf(about.group)}${about.isAdmin ? ' as an administrator' : ''}.`)(about),
  groupAccessApproved: aboutGroup((about) => `You are now a member of ${nameOf(about.group)}.`),
  groupAdminPromoted: aboutGroup((about) => `You are now an administrator of ${nameOf(about.group)}.`),
  /** The page of the group or job no longer exists, so the link leads home. */
  DELETE: (about: AboutGroup | AboutCard) => ({
    body: `${actorName(about.actor)} has deleted ${'card' in about ? titleOf(about.card) : nameOf(about.group)}.`,
    link: '/home',
  }),
  dashfeedPushed: aboutGroup((about) => `${nameOf(about.group)} has a new dashboard.`),

  /** The notification has a button that gives the person the requested role: "view" for access to the card, or "admin". */
  cardAccessRequest: (about: ByPerson & AboutCard & { role: 'view' | 'admin'; text?: string | null }) => ({
    target: card(about.card),
    body: `${actorName(about.actor)} ${about.role === 'admin' ? 'would like to be an administrator of' : 'asks for access to'} ${titleOf(about.card)}.${about.text ? ` ${escapeMarkdown(about.text)}` : ''}`,
    link: actionLink('cardAccessRequest', { _id: about.actor._id, cardUrl: about.card.url, role: about.role }),
    key: `${about.card._id}:${about.actor._id}`,
  }),
  /** A reader's suggestion to the editors of a card. */
  UPDATE: (about: ByPerson & AboutCard & { action: string; text?: string | null }) => ({
    target: card(about.card),
    body: `${actorName(about.actor)} ${about.action} ${titleOf(about.card)}${about.text ? `: ${escapeMarkdown(about.text)}` : '.'}`,
    link: cardHref(about.card),
  }),
  roleAdminPromotion: aboutCard((about) => `You are now an administrator of ${titleOf(about.card)}.`),
  /** Sent only once, even if the vote is withdrawn and given again. */
  voteAdded: (about: ByPerson & AboutCard) => ({
    ...aboutCard(() => `${actorName(about.actor)} voted on ${titleOf(about.card)}.`)(about),
    key: `${about.card._id}:${about.actor._id}`,
    isSentOnce: true,
  }),
  /** `card` is the new post. Its chapter is the target, so that a chapter can be muted. */
  attachedCardToChapter: (about: AboutCard & { chapter: CardRecord; group: GroupRecord | null }) => ({
    target: card(about.chapter),
    body: `${actorName(about.actor)} posted ${titleOf(about.card)} in ${titleOf(about.chapter)}${about.group ? ` of ${nameOf(about.group)}` : ''}.`,
    link: cardHref(about.card),
    repeats: about.card._id,
  }),
  adminAnnouncement: (about: AboutCard & { text: string }) => ({
    target: card(about.card),
    title: about.card.title,
    body: `${titleOf(about.card)}: ${about.text}`,
    // Announcements have no page of their own.
    link: '/notifications',
  }),
  notifyGroupsOfTarget: (about: AboutGroup | AboutCard) => ({
    ...('card' in about
      ? { target: card(about.card), link: cardHref(about.card), repeats: about.card._id }
      : { target: group(about.group), link: `/g/${about.group._id}` }),
    body: `${actorName(about.actor)} would like you to see ${'card' in about ? titleOf(about.card) : nameOf(about.group)}.`,
  }),

  newApplication: aboutCard((about) => `${actorName(about.actor)} applied for ${titleOf(about.card)}.`),
  applicationAccepted: aboutCard((about) => `Your application for ${titleOf(about.card)} was accepted.`),
  applicationRejected: aboutCard((about) => `Your application for ${titleOf(about.card)} was declined.`),
  postingClosed: aboutCard((about) => `${titleOf(about.card)} is closed.`),

  newMessage: (about: ByPerson & { threadId: string; messageId: string; preview: string; isMentioned: boolean }) => ({
    target: { collection: 'MESSAGE_THREAD', id: about.threadId },
    subtitle: about.actor.profile.full_name,
    body: escapeMarkdown(about.preview) || 'sent an attachment',
    link: `/messages/${about.threadId}`,
    key: about.threadId,
    repeats: about.messageId,
    mentionsRecipient: about.isMentioned,
  }),
  /** For comments, and for posts that mention the recipient. */
  CREATE: (about: AboutCard | AboutComment) => ('comment' in about ? comment(about) : mention(about)),
} satisfies { [Action in NotificationType]?: (about: never, recipient: string) => NotificationContent }

export type Templates = typeof templates
