import type { Resolvers } from '../api/context'
import { type Events, listen, publish } from '../api/events'
import { redactCard } from '../card/card'
import { ensure } from '../errors'
import { escapeMarkdown, previewOf } from '../input/plainText'
import { rateLimits } from '../limits/rateLimits'
import { notify, updateNotificationText } from '../notification/notify'
import {
  blockedIdsOf,
  canModerateThread,
  canReadMessage,
  canWriteIn,
  groupOfCard,
  isParticipant,
  isRemovedFrom,
  type Viewer,
} from '../permissions'
import { defineJob } from '../scheduling/backgroundJobs'
import { cards, groups, pairId, type UserRecord, users } from '../store/records'
import { timestamp } from '../store/timestamp'
import { removeAttachment, saveAttachment } from './attachment'
import { peopleMentionedIn } from './mentions'
import { removeMessage } from './removal'
import {
  directParticipants,
  hasUnread,
  type MessageRecord,
  messages,
  participants,
  setParticipants,
  type ThreadRecord,
  threads,
} from './threadRecords'
import { violations } from './violation'

const PAGE_SIZE = 35

export function messagesPage(viewer: Viewer, thread: string, limit: number, cursor?: string | null) {
  const filter = (message: MessageRecord) => canReadMessage(viewer, message)
  const { results, ...page } = messages.page({ where: { thread }, order: '-created', limit, cursor, filter })
  return { ...page, messages: results }
}

const getOwnMessage = (user: UserRecord, messageId: string): MessageRecord => {
  const message = messages.get(messageId)
  ensure(message, 'This message was deleted.')
  ensure(message.author === user._id && isParticipant(user, message.thread), 'Only the author of a message can change it.')
  return message
}

const notifyOfMessage = defineJob('newMessage', ({ messageId, named }: { messageId: string; named: string[] }, user) => {
  const message = messages.get(messageId)
  const recipient = message && participants.get(pairId(message.thread, user))
  const actor = users.get(message?.author)
  // The recipient may have read the message, or left the conversation, before this job runs.
  if (!actor || !recipient || !hasUnread(recipient) || !isParticipant(users.get(user), message.thread)) return
  const preview = previewOf(message.text)
  notify('newMessage', [user], { actor, threadId: message.thread, messageId, preview, isMentioned: named.includes(user) })
})

/** A message doesn't make the conversation unread for people from whom its author is hidden. */
function markReadForBlocked(author: UserRecord, { _id }: ThreadRecord, created: string) {
  for (const user of blockedIdsOf(author)) {
    const participant = participants.get(pairId(_id, user))
    if (participant && !hasUnread(participant)) participants.update(participant._id, { read: created })
  }
}

export const messageResolvers: Resolvers = {
  Query: {
    getMessage(_, { messageId }, { viewer }) {
      const message = messages.get(messageId)
      return message && isParticipant(viewer, message.thread) && canReadMessage(viewer, message) ? message : null
    },
    getMessagesForThread(_, { threadId, limit, cursor }, { user }) {
      ensure(isParticipant(user, threadId), 'You are not part of this conversation.')
      return messagesPage(user, threadId, limit ?? PAGE_SIZE, cursor)
    },
  },

  Mutation: {
    addMessage(_, { input }, { user }) {
      const thread = threads.get(input.threadId)
      ensure(thread && isParticipant(user, thread._id), 'You are not part of this conversation.')
      ensure(canWriteIn(user, thread), "You can't send messages to this person.")
      const text = input.text ?? ''
      const attachment = saveAttachment(input, user, thread._id)
      ensure(text.trim() || attachment, 'The message is empty.')

      rateLimits.messages.consumeFor(user)
      // If one of the two people has left the direct conversation, a new message brings them back.
      if (thread.between) setParticipants(thread._id, new Set(directParticipants(thread)))
      const created = timestamp()
      const message = messages.insert({ thread: thread._id, author: user._id, text, attachment, created, updated: created })
      markReadForBlocked(user, thread, created)
      threads.update(thread._id, { updated: created, spoken: created })
      participants.update(pairId(thread._id, user._id), { read: created })
      publish('messageUpdate', { threadId: thread._id, messageId: message._id, type: 'ADD' })
      publish('newMessageOnThread', { threadId: thread._id })
      const recipients = participants.list({ thread: thread._id }).map((each) => each.user)
      notifyOfMessage({ messageId: message._id, named: [...peopleMentionedIn(text, thread)] }, recipients)
      return message
    },

    updateMessage(_, { input }, { user }) {
      const { _id, thread, text, attachment } = getOwnMessage(user, input.messageId)
      // If the client sends no attachment, the message keeps its current one. Clients can't remove an attachment.
      const next = saveAttachment(input, user, thread) ?? attachment
      if (next !== attachment) removeAttachment(attachment)
      const changed = { text: input.text ?? text, attachment: next, updated: timestamp() }
      ensure(changed.text.trim() || next, 'The message is empty.')
      updateNotificationText(_id, escapeMarkdown(previewOf(changed.text)))
      publish('messageUpdate', { threadId: thread, messageId: _id, type: 'UPDATE' })
      publish('newMessageOnThread', { threadId: thread })
      return messages.update(_id, changed)
    },

    deleteMessage(_, { messageId }, { user }) {
      const message = getOwnMessage(user, messageId)
      removeMessage(message)
      publish('messageUpdate', { threadId: message.thread, messageId, type: 'DELETE' })
      publish('newMessageOnThread', { threadId: message.thread })
      return message
    },
  },

  Subscription: {
    messageUpdate: {
      subscribe(_, { threadId }, context) {
        ensure(isParticipant(context.user, threadId), 'You are not part of this conversation.')
        return listen('messageUpdate', (update) => {
          const message = messages.get(update.messageId)
          return (
            update.threadId === threadId && isParticipant(context.viewer, threadId) && (!message || canReadMessage(context.viewer, message))
          )
        })
      },
      resolve({ type, messageId, threadId }: Events['messageUpdate']) {
        if (type === 'DELETE') return { action: type, message: { __typename: 'MessageDelete', _id: messageId, thread: threadId } }
        const message = messages.get(messageId)
        return message && { action: type, message: { __typename: 'Message', ...message } }
      },
    },
  },

  Message: {
    author: ({ author }) => users.get(author),
    thread: ({ thread }) => threads.get(thread),
    /** Removed members can still edit posts that they have shared from elsewhere, so the group's chats no longer show these. */
    attachment({ attachment, thread }, _, { viewer }) {
      const card = cards.get(attachment)
      const group = groups.get(threads.get(thread)?.group)
      const isByRemovedMember = card && group && groupOfCard(card)?._id !== group._id && isRemovedFrom(users.get(card.author), group)
      return isByRemovedMember ? null : redactCard(viewer, card)
    },
    textPreview: ({ text }) => previewOf(text),
    /** Authors must not learn who has reported them, even if they are admins. */
    userReportedViolations({ _id, thread, author }, _, { viewer }) {
      const reports = violations.list({ subject: _id }, { order: 'createdAt' })
      const canSeeAll = author !== viewer?._id && canModerateThread(viewer, threads.get(thread))
      return canSeeAll ? reports : reports.filter(({ reporter }) => reporter === viewer?._id)
    },
  },
  MessageDelete: {
    thread: ({ thread }) => threads.get(thread),
  },
}
