import { mergeList } from 'qv-core/rules/merge/mergeRecords'
import { type AllFields, fromRecord, type Resolvers } from '../api/context'
import { listen, publish } from '../api/events'
import { marks, setMark } from '../card/marks'
import { ensure } from '../errors'
import { ownPicture } from '../input/safeUrl'
import { rateLimits } from '../limits/rateLimits'
import { threadLevel } from '../notification/levels'
import { markThreadNotificationsRead } from '../notification/notify'
import {
  canContact,
  canIntroduce,
  canViewContactDetails,
  hasBlocked,
  isContentHidden,
  isGroupMember,
  isParticipant,
  isThreadOpenToJoin,
  type Viewer,
  visibleGroup,
} from '../permissions'
import { groups, isSuspended, pairId, type UserRecord, users } from '../store/records'
import { timestamp } from '../store/timestamp'
import { joinThread } from './joinThread'
import { messagesPage } from './messages'
import { removeThread } from './removal'
import {
  directParticipants,
  hasUnread,
  type ParticipantRecord,
  participants,
  setParticipants,
  type ThreadRecord,
  threads,
} from './threadRecords'

const THREAD_PAGE_SIZE = 20
const PREVIEWED_MESSAGES = 3

/** People who can join by the link also see the participants. */
const canSeeThread = (viewer: Viewer, thread: ThreadRecord) => isParticipant(viewer, thread._id) || isThreadOpenToJoin(viewer, thread)

function getOwnThread(user: UserRecord, threadId: string): ThreadRecord {
  const thread = threads.get(threadId)
  ensure(thread && isParticipant(user, threadId), 'You are not part of this conversation.')
  return thread
}

const ensureOwn = (user: UserRecord, userId: string | null | undefined) =>
  ensure(!userId || userId === user._id, 'These conversations belong to somebody else.')

/** Users can only add people whom they can contact. Only a hero's guardian can bring the hero together with strangers. */
function ensureContactable(user: UserRecord, added: string[], everybody: Iterable<string>) {
  for (const id of added) {
    const person = users.get(id)
    ensure(person && canContact(user, person), "You can't send messages to this person.")
  }
  ensure(
    added.length === 0 || canIntroduce(user, users.getAll([...everybody])),
    "Only a hero's guardian can let them talk to people they don't know.",
  )
}

/** Ten people count as one conversation, so that a teacher can write to a whole class on the first day. */
const conversationCost = (user: UserRecord, added: string[]) =>
  users.getAll(added).filter((person) => !canViewContactDetails(user, person)).length / 10

/** Makes the participants' clients update their lists. */
const notifyParticipants = (threadId: string) => publish('newMessageOnThread', { threadId })

const peopleIn = ({ _id }: ThreadRecord) => participants.list({ thread: _id }).map(({ user }) => user)

/**
 * Whether the user's inbox lists the conversation. A new direct conversation is only listed for the person who started it, until there is a
 * message. After a block or a suspension, direct conversations aren't listed. Larger ones that a suspended person has started are only listed if
 * somebody else has written in them.
 */
function isListed(user: UserRecord, thread: ThreadRecord): boolean {
  const starter = users.get(thread.startedBy)
  if (!thread.between) return !starter || !isSuspended(starter) || messagesPage(user, thread._id, 1).messages.length > 0
  const people = users.getAll(directParticipants(thread))
  return (thread.spoken !== null || thread.startedBy === user._id) && !people.some((person) => isContentHidden(user, person))
}

/** A group's chat can have thousands of participants. Each message sends this list to everybody who is online. */
const MAX_LISTED_PARTICIPANTS = 50

function groupChatParticipants(viewer: Viewer, thread: string): ParticipantRecord[] {
  const first = participants.list({ thread }, { order: 'since', limit: MAX_LISTED_PARTICIPANTS })
  const own = participants.get(pairId(thread, viewer?._id ?? ''))
  return own && !first.some(({ _id }) => _id === own._id) ? [own, ...first] : first
}

/** In a direct conversation, both people are always listed, even if one of them has left it. */
function participantsOf(viewer: Viewer, thread: ThreadRecord): ParticipantRecord[] {
  if (thread.group) return groupChatParticipants(viewer, thread._id)
  const current = participants.list({ thread: thread._id }, { order: 'since' })
  const missing = directParticipants(thread).filter((id) => !current.some(({ user }) => user === id))
  return [
    ...current,
    ...missing.map((user) => ({ _id: pairId(thread._id, user), thread: thread._id, user, since: thread.created, read: thread.spoken })),
  ]
}

function leave(user: UserRecord, thread: ThreadRecord) {
  setParticipants(thread._id, new Set(), user._id)
  if (thread.group) setMark('leave', user._id, thread._id)
  // A conversation without participants is deleted.
  else if (participants.count({ thread: thread._id }) === 0) removeThread(thread._id)
  notifyParticipants(thread._id)
  return thread
}

/**
 * Replaces the list of participants. The person who started the conversation can't be removed. Other removed people can only be added again
 * by the remover or by the person who started it. Once the latter has left, every participant can add them.
 */
function changeParticipants(user: UserRecord, thread: ThreadRecord, next: Set<string>) {
  const { _id, startedBy } = thread
  const current = new Set(peopleIn(thread))
  const added = [...next].filter((id) => !current.has(id))
  const removed = [...current].filter((id) => !next.has(id))
  ensureContactable(user, added, next)
  ensure(!startedBy || !removed.includes(startedBy), "The person who started this conversation can't be removed from it.")
  const removals = marks.list({ kind: 'putOut', user: added, target: _id })
  ensure(
    startedBy === user._id || (startedBy && !current.has(startedBy)) || removals.every(({ by }) => !by || by === user._id),
    'Somebody has removed this person. Only they, or the person who started this conversation, can add them again.',
  )
  rateLimits.conversations.consumeFor(user, conversationCost(user, added))
  for (const id of added) setMark('putOut', id, _id, false)
  for (const id of removed) setMark('putOut', id, _id, true, { by: user._id })
  setParticipants(_id, next)
}

/** A new name or picture appears in everybody's inbox, so people could still write there to those who have blocked them. */
function ensureCanRename(user: UserRecord, thread: ThreadRecord, { displayName, displayIcon }: Partial<ThreadRecord>) {
  // The form always sends the name and picture.
  const isRenamed = (displayName && displayName !== thread.displayName) || (displayIcon && displayIcon !== thread.displayIcon)
  const isBlocked = isRenamed && users.getAll(peopleIn(thread)).some((person) => hasBlocked(person, user))
  ensure(!isBlocked, "You can't rename this conversation.")
}

function setUnread(user: UserRecord, threadId: string, unread: boolean) {
  const thread = getOwnThread(user, threadId)
  const own = participants.get(pairId(threadId, user._id))
  participants.update(pairId(threadId, user._id), { read: unread ? null : timestamp() })
  if (!unread) markThreadNotificationsRead(user._id, threadId)
  // Updates the user's other devices.
  if (own && hasUnread(own) !== unread) publish('newMessageOnThread', { threadId, userId: user._id })
  return thread
}

export const threadResolvers: Resolvers = {
  Query: {
    getMessageThread(_, { threadId }, { viewer }) {
      const thread = threads.get(threadId)
      const group = groups.get(thread?.group)
      return group?.settings.protectionLevel === 'secret' && !isGroupMember(viewer, group) ? null : thread
    },
    getUserMessageThreads(_, { userId, threadLimit, messageLimit, hasUnreadMessages, cursor }, { user }) {
      ensureOwn(user, userId)
      const own = participants.list({ user: user._id })
      const listed = typeof hasUnreadMessages === 'boolean' ? own.filter((each) => hasUnread(each) === hasUnreadMessages) : own
      const { results, ...page } = threads.page({
        where: { _id: listed.map(({ thread }) => thread) },
        order: '-updated',
        filter: (thread) => isParticipant(user, thread._id) && isListed(user, thread),
        limit: threadLimit ?? THREAD_PAGE_SIZE,
        cursor,
      })
      return { ...page, threads: results.map((thread) => ({ ...thread, messageLimit })) }
    },
  },

  Mutation: {
    createMessageThread(_, { input }, { user }) {
      const people = new Set([user._id, ...input.participants])
      const displayName = input.displayName?.trim() || null
      const between = people.size === 2 && !displayName ? [...people].sort().join(':') : undefined
      ensure(people.size > 1, 'Choose somebody to talk to.')
      ensureContactable(user, [...people], people)
      const existing = between && threads.first({ between })
      if (existing) {
        // The user rejoins the conversation if they had left it. The other person rejoins with the next message.
        setParticipants(existing._id, new Set([user._id]), user._id)
        return existing
      }

      rateLimits.conversations.consumeFor(user, Math.ceil(conversationCost(user, [...people])))
      const created = timestamp()
      const thread = threads.insert({
        threadType: between ? 'DIRECT_MESSAGE' : 'MULTI_USER_CHAT',
        displayName,
        displayIcon: ownPicture(input.displayIcon || null),
        group: null,
        between,
        startedBy: user._id,
        created,
        updated: created,
        spoken: null,
      })
      setParticipants(thread._id, people)
      return thread
    },

    updateMessageThread(_, { input: { threadId, participants: people, displayName, displayIcon }, before }, { user }) {
      const thread = getOwnThread(user, threadId)
      if (people && !people.includes(user._id)) return leave(user, thread)
      ensure(thread.threadType === 'MULTI_USER_CHAT', "This conversation can't be changed.")
      ensure(user.type !== 'ephemeral', 'Only people with an account of their own can change this conversation.')
      if (people) changeParticipants(user, thread, new Set(before ? mergeList(before, people, peopleIn(thread)) : people))
      ensureCanRename(user, thread, { displayName, displayIcon })
      notifyParticipants(threadId)
      return threads.update(threadId, {
        displayName,
        displayIcon: ownPicture(displayIcon),
        updated: timestamp(),
      })
    },

    deleteMessageThread(_, { threadId }, { user }) {
      const thread = getOwnThread(user, threadId)
      ensure(!thread.group, "A group's conversation stays with the group.")
      if (thread.startedBy === user._id) removeThread(threadId)
      else leave(user, thread)
      return true
    },

    updateHasUnreadMessages(_, { threadId, hasUnreadMessages, userId }, { user }) {
      ensureOwn(user, userId)
      return setUnread(user, threadId, hasUnreadMessages)
    },
    updateHasUnreadMessagesBatch(_, { threadIds, hasUnreadMessages, userId }, { user }) {
      ensureOwn(user, userId)
      const own = threads.getAll(threadIds).filter(({ _id }) => isParticipant(user, _id))
      return own.map(({ _id }) => setUnread(user, _id, hasUnreadMessages))
    },

    addUserToMessageThread: joinThread,
  },

  Subscription: {
    newMessageOnThread: {
      subscribe(_, { userId: listener }, context) {
        ensureOwn(context.user, listener)
        return listen('newMessageOnThread', ({ threadId, userId }) =>
          userId ? userId === context.viewer?._id : isParticipant(context.viewer, threadId),
        )
      },
      // For a deleted conversation, the id is enough to remove it from lists.
      resolve: ({ threadId }: { threadId: string }) => threads.get(threadId) ?? { _id: threadId },
    },
  },

  MessageThread: {
    ...fromRecord(['_id', 'threadType', 'created', 'updated']),
    participants: (thread, _, { viewer }) => (canSeeThread(viewer, thread) ? participantsOf(viewer, thread) : null),
    totalParticipants(thread, _, { viewer }) {
      const total = canSeeThread(viewer, thread) ? participants.count({ thread: thread._id }) : 0
      return total > MAX_LISTED_PARTICIPANTS ? total : null
    },
    messages: (thread, _, { viewer }) =>
      isParticipant(viewer, thread._id)
        ? messagesPage(viewer, thread._id, thread.messageLimit ?? PREVIEWED_MESSAGES)
        : { hasMore: false, messages: [] },
    displayName(thread, _, { viewer }) {
      if (!canSeeThread(viewer, thread)) return null
      const group = groups.get(thread.group)?.profile.full_name
      return thread.displayName ?? (group && thread.threadType === 'OFFICIAL_GROUP_ADMIN_CHAT' ? `${group} (administrators)` : group)
    },
    startedBy: (thread, _, { viewer }) => (canSeeThread(viewer, thread) ? thread.startedBy : null),
    displayIcon: (thread, _, { viewer }) => (canSeeThread(viewer, thread) ? thread.displayIcon : null),
    group: (thread, _, { viewer }) => visibleGroup(viewer, thread.group),
    currentUserNotificationLevel: (thread, _, { viewer }) => viewer && threadLevel(viewer._id, thread._id),
    isOpenToJoin: (thread, _, { viewer }) => isThreadOpenToJoin(isParticipant(viewer, thread._id) ? undefined : viewer, thread),
  } satisfies AllFields<'MessageThread'>,

  UserParticipant: {
    user: ({ user }) => users.get(user),
    hasUnreadMessages: hasUnread,
  },
}
