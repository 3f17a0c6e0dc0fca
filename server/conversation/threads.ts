import { brakes } from '../brake'
import { mark } from '../card/marks'
import { asStored, type Complete, type Resolvers } from '../context'
import { listen, publish } from '../events'
import { threadLevel } from '../notification/levels'
import { forgetNews } from '../notification/notify'
import { groups, pair, type UserRecord, users } from '../records'
import { demand } from '../refusal'
import { belongsToGroup, foundGroup, isSilent, mayBringTogether, reaches, readsContact, takesPart, type Viewer } from '../rights'
import { safeAddress } from '../safeAddress'
import { moment } from '../store/moment'
import { joinThread, mayJoin } from './joining'
import { messagesPage } from './messages'
import { removeThread } from './removal'
import { hasUnread, type ParticipantRecord, participants, peopleOfPair, setParticipants, type ThreadRecord, threads } from './thread'

const THREADS = 20
const PREVIEWED = 3

/** The link to a conversation shows who is in it, as long as it lets people in. */
const sees = (viewer: Viewer, thread: ThreadRecord) => takesPart(viewer, thread._id) || mayJoin(viewer, thread)

function ownThread(user: UserRecord, threadId: string): ThreadRecord {
  const thread = threads.get(threadId)
  demand(thread && takesPart(user, threadId), 'You are not part of this conversation.')
  return thread
}

const demandOwn = (user: UserRecord, userId: string | null | undefined) =>
  demand(!userId || userId === user._id, 'These conversations belong to somebody else.')

/** Who brings people into a conversation reaches them, and may let them meet those who are in it then. */
function demandReachable(user: UserRecord, added: string[], everybody: Iterable<string>) {
  for (const id of added) {
    const person = users.get(id)
    demand(person && reaches(user, person), "This person can't be written to.")
  }
  demand(
    added.length === 0 || mayBringTogether(user, users.getAll([...everybody])),
    "Only a hero's guardian lets it talk with people whom it doesn't know.",
  )
}

/** Their lists follow what becomes of the conversation. */
const tellPeople = (threadId: string) => publish('newMessageOnThread', { threadId })

const peopleIn = ({ _id }: ThreadRecord) => participants.list({ thread: _id }).map(({ user }) => user)

/** What one person has begun with another reaches him with the first word. It leaves his list when the two part, or the other's account is closed. */
function isListed(user: UserRecord, thread: ThreadRecord): boolean {
  if (!thread.between) return true
  const people = users.getAll(peopleOfPair(thread))
  return (thread.spoken !== null || thread.startedBy === user._id) && !people.some((person) => isSilent(user, person))
}

/** Thousands can be in a group's chat, and every inbox says who. */
const MOST_NAMED = 200

function peopleOfChat(viewer: Viewer, thread: string): ParticipantRecord[] {
  const first = participants.list({ thread }, { order: 'since', limit: MOST_NAMED })
  const own = participants.get(pair(thread, viewer?._id ?? ''))
  return own && !first.some(({ _id }) => _id === own._id) ? [own, ...first] : first
}

/** Two people see each other, also while one has taken the conversation off his list. */
function participantsOf(viewer: Viewer, thread: ThreadRecord): ParticipantRecord[] {
  if (thread.group) return peopleOfChat(viewer, thread._id)
  const present = participants.list({ thread: thread._id }, { order: 'since' })
  const away = peopleOfPair(thread).filter((id) => !present.some(({ user }) => user === id))
  return [
    ...present,
    ...away.map((user) => ({ _id: pair(thread._id, user), thread: thread._id, user, since: thread.created, read: thread.spoken })),
  ]
}

function leave(user: UserRecord, thread: ThreadRecord) {
  setParticipants(thread._id, new Set(), user._id)
  if (thread.group) mark('leave', user._id, thread._id)
  // Nothing is left of a conversation without people.
  else if (participants.count({ thread: thread._id }) === 0) removeThread(thread._id)
  tellPeople(thread._id)
  return thread
}

/** Who is put out stays out until somebody takes him in again. Who began a conversation isn't put out. */
function changePeople(user: UserRecord, thread: ThreadRecord, wanted: Set<string>) {
  const { _id, startedBy } = thread
  const present = new Set(peopleIn(thread))
  const added = [...wanted].filter((id) => !present.has(id))
  const gone = [...present].filter((id) => !wanted.has(id))
  demandReachable(user, added, wanted)
  demand(!startedBy || !gone.includes(startedBy), 'Whoever began this conversation stays in it until they leave.')
  for (const id of added) mark('putOut', id, _id, false)
  for (const id of gone) mark('putOut', id, _id)
  setParticipants(_id, wanted)
}

function markUnread(user: UserRecord, threadId: string, unread: boolean) {
  const thread = ownThread(user, threadId)
  const own = participants.get(pair(threadId, user._id))
  participants.update(pair(threadId, user._id), { read: unread ? null : moment() })
  if (!unread) forgetNews(user._id, threadId)
  // His other devices follow.
  if (own && hasUnread(own) !== unread) publish('newMessageOnThread', { threadId, userId: user._id })
  return thread
}

export const threadResolvers: Resolvers = {
  Query: {
    getMessageThread(_, { threadId }, { viewer }) {
      const thread = threads.get(threadId)
      const group = groups.get(thread?.group)
      return group?.settings.protectionLevel === 'secret' && !belongsToGroup(viewer, group) ? null : thread
    },
    getUserMessageThreads(_, { userId, threadLimit, messageLimit, hasUnreadMessages, cursor }, { user }) {
      demandOwn(user, userId)
      const own = participants.list({ user: user._id })
      const wanted = typeof hasUnreadMessages === 'boolean' ? own.filter((each) => hasUnread(each) === hasUnreadMessages) : own
      const { results, ...page } = threads.page({
        where: { _id: wanted.map(({ thread }) => thread) },
        order: '-updated',
        keep: (thread) => takesPart(user, thread._id) && isListed(user, thread),
        limit: threadLimit ?? THREADS,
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
      demand(people.size > 1, 'Choose somebody to talk to.')
      demandReachable(user, [...people], people)
      const known = between && threads.first({ between })
      if (known) {
        // Whoever has left comes back to it. The other one does with the next word.
        setParticipants(known._id, new Set([user._id]), user._id)
        return known
      }

      // A teacher writes to all of hers on the first day.
      const others = users.getAll([...people]).filter((person) => !readsContact(user, person))
      brakes.conversations.takeFor(user, Math.ceil(others.length / 10))
      const created = moment()
      const thread = threads.insert({
        threadType: between ? 'DIRECT_MESSAGE' : 'MULTI_USER_CHAT',
        displayName,
        displayIcon: safeAddress(input.displayIcon),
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

    updateMessageThread(_, { input: { threadId, participants: people, displayName, displayIcon } }, { user }) {
      const thread = ownThread(user, threadId)
      if (people && !people.includes(user._id)) return leave(user, thread)
      demand(thread.threadType === 'MULTI_USER_CHAT', "This conversation can't be changed.")
      demand(user.type !== 'ephemeral', 'Only people with an account of their own can change this conversation.')
      if (people) changePeople(user, thread, new Set(people))
      tellPeople(threadId)
      return threads.update(threadId, {
        displayName,
        displayIcon: displayIcon === undefined ? undefined : safeAddress(displayIcon),
        updated: moment(),
      })
    },

    deleteMessageThread(_, { threadId }, { user }) {
      const thread = ownThread(user, threadId)
      demand(!thread.group, "A group's conversation stays with the group.")
      if (thread.startedBy === user._id) removeThread(threadId)
      else leave(user, thread)
      return true
    },

    updateHasUnreadMessages(_, { threadId, hasUnreadMessages, userId }, { user }) {
      demandOwn(user, userId)
      return markUnread(user, threadId, hasUnreadMessages)
    },
    updateHasUnreadMessagesBatch(_, { threadIds, hasUnreadMessages, userId }, { user }) {
      demandOwn(user, userId)
      const own = threads.getAll(threadIds).filter(({ _id }) => takesPart(user, _id))
      return own.map(({ _id }) => markUnread(user, _id, hasUnreadMessages))
    },

    addUserToMessageThread: joinThread,
  },

  Subscription: {
    newMessageOnThread: {
      subscribe(_, { userId: listener }, context) {
        demandOwn(context.user, listener)
        return listen('newMessageOnThread', ({ threadId, userId }) =>
          userId ? userId === context.viewer?._id : takesPart(context.viewer, threadId),
        )
      },
      // Of one that is gone, its id: enough to take it off the lists.
      resolve: ({ threadId }: { threadId: string }) => threads.get(threadId) ?? { _id: threadId },
    },
  },

  MessageThread: {
    ...asStored(['_id', 'threadType', 'created', 'updated']),
    participants: (thread, _, { viewer }) => (sees(viewer, thread) ? participantsOf(viewer, thread) : null),
    totalParticipants(thread, _, { viewer }) {
      const total = sees(viewer, thread) ? participants.count({ thread: thread._id }) : 0
      return total > MOST_NAMED ? total : null
    },
    messages: (thread, _, { viewer }) =>
      takesPart(viewer, thread._id) ? messagesPage(viewer, thread._id, thread.messageLimit ?? PREVIEWED) : { hasMore: false, messages: [] },
    displayName(thread, _, { viewer }) {
      if (!sees(viewer, thread)) return null
      const group = groups.get(thread.group)?.profile.full_name
      return thread.displayName ?? (group && thread.threadType === 'OFFICIAL_GROUP_ADMIN_CHAT' ? `${group} (administrators)` : group)
    },
    startedBy: (thread, _, { viewer }) => (sees(viewer, thread) ? thread.startedBy : null),
    displayIcon: (thread, _, { viewer }) => (sees(viewer, thread) ? thread.displayIcon : null),
    group: (thread, _, { viewer }) => foundGroup(viewer, thread.group),
    currentUserNotificationLevel: (thread, _, { viewer }) => viewer && threadLevel(viewer._id, thread._id),
    isOpenToJoin: (thread, _, { viewer }) => mayJoin(takesPart(viewer, thread._id) ? undefined : viewer, thread),
  } satisfies Complete<'MessageThread'>,

  UserParticipant: {
    user: ({ user }) => users.get(user),
    hasUnreadMessages: hasUnread,
  },
}
