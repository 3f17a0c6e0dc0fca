import { brakes } from '../brake'
import { cardFor } from '../card/card'
import type { Resolvers } from '../context'
import { forMany } from '../errands'
import { type Events, listen, publish } from '../events'
import { notify, rewordNotices } from '../notification/notify'
import { previewOf, quoted } from '../plainText'
import { cards, pair, type UserRecord, users } from '../records'
import { demand } from '../refusal'
import { hears, keepsThread, peopleApartFrom, takesPart, type Viewer, writesInto } from '../rights'
import { moment } from '../store/moment'
import { attach, detach } from './attachment'
import { mentionedIn } from './mentions'
import { removeMessage } from './removal'
import { hasUnread, type MessageRecord, messages, participants, peopleOfPair, setParticipants, type ThreadRecord, threads } from './thread'
import { violations } from './violation'

const PAGE = 35

export function messagesPage(viewer: Viewer, thread: string, limit: number, cursor?: string | null) {
  const keep = (message: MessageRecord) => hears(viewer, message)
  const { results, ...page } = messages.page({ where: { thread }, order: '-created', limit, cursor, keep })
  return { ...page, messages: results }
}

const ownMessage = (user: UserRecord, messageId: string): MessageRecord => {
  const message = messages.get(messageId)
  demand(message, 'This message was deleted.')
  demand(message.author === user._id && takesPart(user, message.thread), 'Only the author of a message can change it.')
  return message
}

const tellOfMessage = forMany('newMessage', ({ messageId, named }: { messageId: string; named: string[] }, user) => {
  const message = messages.get(messageId)
  const listener = message && participants.get(pair(message.thread, user))
  const actor = users.get(message?.author)
  // Who has read it meanwhile needs no notice of it.
  if (!actor || !listener || !hasUnread(listener) || !takesPart(users.get(user), message.thread)) return
  const preview = previewOf(message.text)
  notify('newMessage', [user], { actor, threadId: message.thread, messageId, preview, isNamed: named.includes(user) })
})

/** For those who are apart from its author a message is no news. */
function passBy(author: UserRecord, { _id }: ThreadRecord, created: string) {
  for (const user of peopleApartFrom(author)) {
    const participant = participants.get(pair(_id, user))
    if (participant && !hasUnread(participant)) participants.update(participant._id, { read: created })
  }
}

export const messageResolvers: Resolvers = {
  Query: {
    getMessage(_, { messageId }, { viewer }) {
      const message = messages.get(messageId)
      return message && takesPart(viewer, message.thread) && hears(viewer, message) ? message : null
    },
    getMessagesForThread(_, { threadId, limit, cursor }, { user }) {
      demand(takesPart(user, threadId), 'You are not part of this conversation.')
      return messagesPage(user, threadId, limit ?? PAGE, cursor)
    },
  },

  Mutation: {
    addMessage(_, { input }, { user }) {
      const thread = threads.get(input.threadId)
      demand(thread && takesPart(user, thread._id), 'You are not part of this conversation.')
      demand(writesInto(user, thread), "This person can't be written to.")
      const text = input.text ?? ''
      const attachment = attach(input, user, thread._id)
      demand(text.trim() || attachment, 'The message is empty.')

      brakes.messages.takeFor(user)
      // Who has taken the two's conversation off his list finds it there again.
      if (thread.between) setParticipants(thread._id, new Set(peopleOfPair(thread)))
      const created = moment()
      const message = messages.insert({ thread: thread._id, author: user._id, text, attachment, created, updated: created })
      passBy(user, thread, created)
      threads.update(thread._id, { updated: created, spoken: created })
      participants.update(pair(thread._id, user._id), { read: created })
      publish('messageUpdate', { threadId: thread._id, messageId: message._id, type: 'ADD' })
      publish('newMessageOnThread', { threadId: thread._id })
      const listening = participants.list({ thread: thread._id }).map((each) => each.user)
      tellOfMessage({ messageId: message._id, named: [...mentionedIn(text, thread)] }, listening)
      return message
    },

    updateMessage(_, { input }, { user }) {
      const { _id, thread, text, attachment } = ownMessage(user, input.messageId)
      // The screens have no way to take an attachment off, and send none when it stays.
      const next = attach(input, user, thread) ?? attachment
      if (next !== attachment) detach(attachment)
      const changed = { text: input.text ?? text, attachment: next, updated: moment() }
      demand(changed.text.trim() || next, 'The message is empty.')
      rewordNotices(_id, quoted(previewOf(changed.text)))
      publish('messageUpdate', { threadId: thread, messageId: _id, type: 'UPDATE' })
      publish('newMessageOnThread', { threadId: thread })
      return messages.update(_id, changed)
    },

    deleteMessage(_, { messageId }, { user }) {
      const message = ownMessage(user, messageId)
      removeMessage(message)
      publish('messageUpdate', { threadId: message.thread, messageId, type: 'DELETE' })
      publish('newMessageOnThread', { threadId: message.thread })
      return message
    },
  },

  Subscription: {
    messageUpdate: {
      subscribe(_, { threadId }, context) {
        demand(takesPart(context.user, threadId), 'You are not part of this conversation.')
        return listen('messageUpdate', (update) => {
          const message = messages.get(update.messageId)
          return update.threadId === threadId && takesPart(context.viewer, threadId) && (!message || hears(context.viewer, message))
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
    attachment: ({ attachment }, _, { viewer }) => cardFor(viewer, cards.get(attachment)),
    textPreview: ({ text }) => previewOf(text),
    userReportedViolations({ _id, thread }, _, { viewer }) {
      const reports = violations.list({ subject: _id }, { order: 'createdAt' })
      return keepsThread(viewer, threads.get(thread)) ? reports : reports.filter(({ reporter }) => reporter === viewer?._id)
    },
  },
  MessageDelete: {
    thread: ({ thread }) => threads.get(thread),
  },
}
