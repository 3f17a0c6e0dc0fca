import { brakes } from '../brake'
import { cardFor } from '../card/card'
import type { Resolvers } from '../context'
import { type Events, listen, publish } from '../events'
import { levelFor } from '../notification/levels'
import { notify, rewordNotices } from '../notification/notify'
import { previewOf, quoted } from '../plainText'
import { cards, pair, type UserRecord, users } from '../records'
import { demand } from '../refusal'
import { hears, keepsThread, takesPart, type Viewer, writesInto } from '../rights'
import { moment } from '../store/moment'
import { attach, detach } from './attachment'
import { mentionedIn } from './mentions'
import { removeMessage } from './removal'
import { type MessageRecord, messages, participants, peopleOfPair, setParticipants, type ThreadRecord, threads } from './thread'
import { violations } from './violation'

const PAGE = 35

export function messagesPage(viewer: Viewer, thread: string, limit: number, cursor?: string | null) {
  const keep = (message: MessageRecord) => hears(viewer, message)
  const { results, ...page } = messages.page({ where: { thread }, order: '-created', limit, cursor, keep })
  return { ...page, messages: results }
}

const ownMessage = (user: UserRecord, messageId: string): MessageRecord => {
  const message = messages.get(messageId)
  demand(message?.author === user._id && takesPart(user, message.thread), 'Only who wrote a message can change it.')
  return message
}

/** Everybody else in the conversation, unless he has muted it or wants to hear only when he is mentioned. */
function tellOthers(author: UserRecord, message: MessageRecord, thread: ThreadRecord) {
  const mentioned = mentionedIn(message.text, thread)
  const listening = participants.list({ thread: thread._id }).filter(({ user }) => {
    if (!takesPart(users.get(user), thread._id)) return false
    const level = levelFor(user, 'newMessage', thread._id)
    return level === 'ON' || (level === 'MENTION' && mentioned.has(user))
  })
  notify(
    'newMessage',
    listening.map(({ user }) => user),
    { actor: author, threadId: thread._id, messageId: message._id, preview: previewOf(message.text) },
  )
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
      threads.update(thread._id, { updated: created, spoken: created })
      participants.update(pair(thread._id, user._id), { read: created })
      publish('messageUpdate', { threadId: thread._id, messageId: message._id, type: 'ADD' })
      publish('newMessageOnThread', { threadId: thread._id })
      tellOthers(user, message, thread)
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
