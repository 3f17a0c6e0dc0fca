import type { NotificationChannelType } from 'qv-core/graphql/generated/schemaTypes'
import {
  AddMessage,
  AddUserToMessageThread,
  CreateMessageThread,
  DeleteMessage,
  DeleteMessageThread,
  SnoozeMessageThread,
  UpdateHasUnreadMessages,
  UpdateMessage,
  UpdateMessageThread,
  updateHasUnreadMessagesBatch,
} from 'qv-core/graphql/message/generated/mutations'
import { GetMessage, GetMessagesForThread, GetMessageThread, GetUserMessageThreads } from 'qv-core/graphql/message/generated/queries'
import { OnMessageUpdate, OnNewMessageOnThread } from 'qv-core/graphql/message/generated/subscriptions'
import { GetNotificationsForLoggedInUser } from 'qv-core/graphql/notification/generated/queries'
import { UpdateGroup } from 'qv-core/graphql/user/generated/mutations'
import { GroupDashboard } from 'qv-core/graphql/user/generated/queries'
import { ReportViolation } from 'qv-core/graphql/violation/generated/mutations'
import { beforeEach, expect, test } from 'vitest'
import { readToken } from '../account/session'
import { setMark } from '../card/marks'
import { openDatabase } from '../store/database'
import { cards, type GroupRecord, groups, memberships, pairId, type Standing, users } from '../store/records'
import { ask, collectEvents, waitForEvents } from '../testing/api'
import { syncGroupChats } from './groupChats'
import { threads } from './threadRecords'

beforeEach(() => {
  openDatabase(':memory:')
  for (const name of ['anna', 'ben', 'cleo'])
    users.insert({ _id: name, type: 'normal', profile: { full_name: name, first_name: name }, created: 0 })
})

const talk = async (participants: string[], displayName?: string) =>
  (await ask(participants[0], CreateMessageThread, { input: { participants, displayName } })).createMessageThread!

const say = async (author: string, threadId: string, text: string | null, more: object = {}) =>
  (await ask(author, AddMessage, { input: { threadId, text, ...more } })).addMessage!

const inbox = async (userId: string, variables: object = {}) =>
  (await ask(userId, GetUserMessageThreads, { userId, ...variables })).getUserMessageThreads!.threads!

const read = async (userId: string, threadId: string, variables: object = {}) =>
  (await ask(userId, GetMessagesForThread, { threadId, ...variables })).getMessagesForThread!

function makeGroup(settings: GroupRecord['settings'], members: Record<string, Standing>) {
  const group = groups.insert({ username: 'hikers', profile: { full_name: 'Hikers' }, settings, shelf: null, created: 0, active: 0 })
  for (const [user, standing] of Object.entries(members))
    memberships.insert({ _id: pairId(group._id, user), group: group._id, user, standing, since: 0 })
  syncGroupChats(group)
  return group
}

test('two people have one direct conversation, and a conversation with a name is separate from it', async () => {
  const first = await talk(['anna', 'ben'])
  expect(first.threadType).toBe('DIRECT_MESSAGE')
  expect((await talk(['ben', 'anna']))._id).toBe(first._id)
  expect(await talk(['anna', 'ben'], 'Plans')).toMatchObject({ threadType: 'MULTI_USER_CHAT', displayName: 'Plans' })
  await ask('ben', UpdateMessageThread, { input: { threadId: first._id, participants: ['anna'] } })
  expect((await talk(['ben', 'anna'])).participants).toHaveLength(2)
  await expect(talk(['anna'])).rejects.toThrow('Choose somebody')
})

test('the other person sees a new conversation once it has a message, and no longer sees it once it is deleted', async () => {
  const { _id: threadId, participants } = await talk(['anna', 'ben'])
  expect(participants).toHaveLength(2)
  const list = async () => [(await inbox('anna')).length, (await inbox('ben')).length]
  expect(await list()).toEqual([1, 0])
  await say('anna', threadId, 'Hello')
  expect(await list()).toEqual([1, 1])
  await ask('ben', DeleteMessageThread, { threadId })
  expect((await inbox('anna'))[0]?.participants).toHaveLength(2)
  await talk(['anna', 'ben'])
  expect(await list()).toEqual([1, 0])
  await say('anna', threadId, 'Are you there?')
  const ben = await collectEvents('ben', OnNewMessageOnThread, { userId: 'ben' })
  await ask('anna', DeleteMessageThread, { threadId })
  await waitForEvents()
  expect(ben).toMatchObject([{ newMessageOnThread: { _id: threadId, participants: null } }])
})

test('a message reaches all participants and nobody else', async () => {
  const { _id: threadId } = await talk(['anna', 'ben'])
  const anna = await collectEvents('anna', OnMessageUpdate, { threadId })
  const ben = await collectEvents('ben', OnMessageUpdate, { threadId })
  const inboxes = await Promise.all(['anna', 'ben', 'cleo'].map((userId) => collectEvents(userId, OnNewMessageOnThread, { userId })))
  await expect(collectEvents('cleo', OnMessageUpdate, { threadId })).rejects.toThrow('not part')
  await expect(collectEvents('cleo', OnNewMessageOnThread, { userId: 'ben' })).rejects.toThrow('somebody else')

  const { _id } = await say('anna', threadId, 'Hello **you**')
  await waitForEvents()
  await ask('anna', UpdateMessage, { input: { messageId: _id, text: 'Hello' } })
  await waitForEvents()
  await ask('anna', DeleteMessage, { messageId: _id })
  await waitForEvents()

  expect(anna).toEqual(ben)
  expect(ben.map(({ messageUpdate }) => messageUpdate)).toMatchObject([
    { action: 'ADD', message: { _id, text: 'Hello **you**' } },
    { action: 'UPDATE', message: { _id, text: 'Hello' } },
    { action: 'DELETE', message: { _id, thread: { _id: threadId } } },
  ])
  expect(inboxes.map((events) => events.length)).toEqual([3, 3, 0])
})

test('a conversation read on one device is marked as read on all, and a deleted message no longer counts as unread', async () => {
  const { _id: threadId } = await talk(['anna', 'ben'])
  const isUnread = async () => (await inbox('ben', { hasUnreadMessages: true })).length > 0
  await say('anna', threadId, 'First')
  const [bensEvents, annasEvents] = await Promise.all(
    ['ben', 'anna'].map((userId) => collectEvents(userId, OnNewMessageOnThread, { userId })),
  )
  for (let time = 0; time < 2; time++) await ask('ben', UpdateHasUnreadMessages, { threadId, hasUnreadMessages: false })
  await waitForEvents()
  expect([bensEvents.length, annasEvents.length, await isUnread()]).toEqual([1, 0, false])

  const { _id: messageId } = await say('anna', threadId, 'Never mind')
  expect(await isUnread()).toBe(true)
  await ask('anna', DeleteMessage, { messageId })
  expect(await isUnread()).toBe(false)
})

test("people who left a conversation can't read it any more, and aren't notified of new messages", async () => {
  const { _id: threadId } = await talk(['anna', 'ben', 'cleo'])
  const cleo = [
    await collectEvents('cleo', OnMessageUpdate, { threadId }),
    await collectEvents('cleo', OnNewMessageOnThread, { userId: 'cleo' }),
  ]
  await ask('anna', UpdateMessageThread, { input: { threadId, participants: ['anna', 'ben'] } })
  const { _id: messageId } = await say('anna', threadId, 'Between us')
  await waitForEvents()
  expect(cleo).toMatchObject([[], [{ newMessageOnThread: { _id: threadId, messages: { messages: [] } } }]])
  expect(await inbox('cleo')).toEqual([])
  expect(await ask('cleo', GetMessage, { messageId })).toEqual({ getMessage: null })
  await expect(read('cleo', threadId)).rejects.toThrow('not part')
  await expect(say('cleo', threadId, 'Hello?')).rejects.toThrow('not part')
  await expect(ask('cleo', UpdateMessageThread, { input: { threadId, participants: ['cleo'] } })).rejects.toThrow('not part')

  // Leaving doesn't remove anybody else, even if the client sends an outdated list.
  await ask('ben', UpdateMessageThread, { input: { threadId, participants: [] } })
  expect(await inbox('anna')).toHaveLength(1)
})

test('the inbox lists the latest conversation first, with previews and unread marks', async () => {
  const first = await talk(['anna', 'ben'])
  const second = await talk(['anna', 'cleo'])
  for (const text of ['one', 'two', 'three', 'four']) await say('ben', first._id, text)
  await say('anna', second._id, 'Hi')
  await say('ben', first._id, 'five')

  const threadsOfAnna = await inbox('anna')
  expect(threadsOfAnna.map(({ _id }) => _id)).toEqual([first._id, second._id])
  expect(threadsOfAnna[0]!.messages).toMatchObject({ hasMore: true, messages: [{ text: 'five' }, { text: 'four' }, { text: 'three' }] })
  expect((await inbox('anna', { messageLimit: 0 }))[0]!.messages).toMatchObject({ hasMore: true, messages: [] })

  const unread = async (userId: string) => (await inbox(userId, { hasUnreadMessages: true })).map(({ _id }) => _id)
  expect(await unread('anna')).toEqual([first._id])
  expect(await unread('cleo')).toEqual([second._id])
  await ask('anna', UpdateHasUnreadMessages, { threadId: first._id, hasUnreadMessages: false, userId: 'anna' })
  await ask('cleo', updateHasUnreadMessagesBatch, { threadIds: [first._id, second._id], hasUnreadMessages: false })
  expect([...(await unread('anna')), ...(await unread('cleo'))]).toEqual([])
  await expect(ask('anna', UpdateHasUnreadMessages, { threadId: first._id, hasUnreadMessages: true, userId: 'ben' })).rejects.toThrow()

  const page = await read('anna', first._id, { limit: 2 })
  const next = await read('anna', first._id, { limit: 2, cursor: page.cursor })
  expect([...page.messages!, ...next.messages!].map(({ text }) => text)).toEqual(['five', 'four', 'three', 'two'])
})

test('only the author of a message can change it, and an edit keeps the attachment', async () => {
  const { _id: threadId } = await talk(['anna', 'ben'])
  const attachment = { type: 'document', title: 'Map.pdf', link: '/files/0123/Map.pdf', mediaThumb: '/images/document.jpeg' }
  const message = await say('anna', threadId, null, { attachment })
  expect(message.attachment).toMatchObject({
    type: 'document',
    links: { source: attachment.link },
    media: { thumb: attachment.mediaThumb },
  })
  await expect(ask('ben', UpdateMessage, { input: { messageId: message._id, text: 'Mine' } })).rejects.toThrow('Only the author')
  await expect(ask('ben', DeleteMessage, { messageId: message._id })).rejects.toThrow('Only the author')
  const { updateMessage } = await ask('anna', UpdateMessage, { input: { messageId: message._id, text: 'The map' } })
  expect(updateMessage).toMatchObject({ text: 'The map', attachment: { title: 'Map.pdf' } })

  // Only the two participants can see the file.
  const file = (userId: string) => ask<{ card: { title: string | null } }>(userId, `{ card(_id: "${message.attachment!._id}") { title } }`)
  expect((await file('ben')).card.title).toBe('Map.pdf')
  expect((await file('cleo')).card.title).toBe(null)
  await ask('anna', DeleteMessage, { messageId: message._id })
  expect(cards.get(message.attachment!._id)).toBe(undefined)
})

test.each([
  ['javascript:alert(1)', false],
  ['data:text/html,hi', false],
  ['//elsewhere.org/x.png', false],
  ['/logout', false],
  ['https://elsewhere.org/x.png', false],
  ['/files/0123/x.png', true],
])('a picture at %s can be attached, or represent the conversation: %s', async (mediaThumb, accepted) => {
  const { _id } = await talk(['anna', 'ben'])
  const refusal = /can't be used|upload this picture/
  const sending = say('anna', _id, 'Look', { attachment: { type: 'image', mediaThumb } })
  if (accepted) await expect(sending).resolves.toMatchObject({ attachment: { media: { thumb: mediaThumb } } })
  else await expect(sending).rejects.toThrow(refusal)
  const starting = ask('anna', CreateMessageThread, {
    input: { participants: ['anna', 'ben'], displayName: 'Us', displayIcon: mediaThumb },
  })
  if (accepted) await expect(starting).resolves.toMatchObject({ createMessageThread: { displayIcon: mediaThumb } })
  else await expect(starting).rejects.toThrow(refusal)
})

test('after one user has blocked another, neither can write to the other', async () => {
  const { _id } = await talk(['ben', 'anna'])
  setMark('block', 'anna', 'ben')
  await expect(say('ben', _id, 'Please')).rejects.toThrow("can't send messages to this person")
  await expect(talk(['ben', 'cleo', 'anna'])).rejects.toThrow("can't send messages to this person")
  await expect(say('anna', _id, 'No')).rejects.toThrow("can't send messages to this person")
  expect([await inbox('anna'), await inbox('ben')]).toEqual([[], []])
})

test("after one user has blocked another, they don't see each other's messages in a larger conversation", async () => {
  const { _id: threadId } = await talk(['anna', 'ben', 'cleo'])
  await say('anna', threadId, 'Hello')
  setMark('block', 'anna', 'ben')
  await ask('ben', UpdateHasUnreadMessages, { threadId, hasUnreadMessages: false })
  await say('anna', threadId, 'Who brings cake?')
  const readThread = async (who: string) => {
    const [thread] = await inbox(who)
    const { getMessagesForThread: page } = await ask(who, GetMessagesForThread, { threadId })
    const isUnread = thread!.participants!.find(({ user }) => user!._id === who)!.hasUnreadMessages
    return [page!.messages!.length, thread!.messages!.messages!.length, isUnread]
  }
  expect(await readThread('ben')).toEqual([0, 0, false])
  expect(await readThread('cleo')).toEqual([2, 2, true])
  setMark('block', 'anna', 'ben', false)
  expect(await readThread('ben')).toEqual([2, 2, false])
})

test('somebody who was blocked by a participant can save a conversation, but not rename it', async () => {
  const { _id: threadId } = await talk(['ben', 'anna', 'cleo'], 'I know where you live')
  const save = (who: string, displayName: string) => ask(who, UpdateMessageThread, { input: { threadId, displayName } })
  setMark('block', 'anna', 'ben')
  await save('anna', 'Cake')
  await expect(save('ben', 'I know where you live')).rejects.toThrow("can't rename")
  await save('ben', 'Cake')
})

test('conversations that a suspended person has started are only listed if somebody else has written in them', async () => {
  const [spam, shared] = [await talk(['ben', 'anna', 'cleo']), await talk(['ben', 'anna', 'cleo'])]
  for (const { _id } of [spam, shared]) await say('ben', _id, 'Free coins')
  await say('cleo', shared._id, 'Please stop')
  users.update('ben', { accountStatus: 'inactive', closedBy: 'anna' })
  expect(await inbox('anna')).toMatchObject([{ _id: shared._id, messages: { messages: [{ text: 'Please stop' }] } }])
  users.update('ben', { accountStatus: 'active', closedBy: null })
  expect(await inbox('anna')).toHaveLength(2)
})

test("in a group's chat, admins can read messages of members who have blocked them", async () => {
  makeGroup({ protectionLevel: 'private', groupChatroom: true }, { anna: 'admin', ben: 'member', cleo: 'member' })
  const { _id: threadId } = threads.first({})!
  for (const name of ['anna', 'cleo']) setMark('block', 'ben', name)
  await say('ben', threadId, 'Rude')
  const messagesFor = async (who: string) => (await read(who, threadId)).messages
  expect([await messagesFor('anna'), await messagesFor('cleo')]).toMatchObject([[{ text: 'Rude', author: { _id: 'ben' } }], []])
})

test.each([
  ['PUSH', 1],
  ['PUBSUB', 0],
] as const)('with the notification channel %s turned off, a message creates %d notifications in the app', async (channel, count) => {
  const { _id } = await talk(['anna', 'ben'])
  const set = (input: object) =>
    ask('ben', SnoozeMessageThread, { input: { category: 'newMessage', channel, level: 'OFF', set: true, ...input } })
  await set({})
  await say('anna', _id, 'First')
  const unread = async () => (await ask('ben', GetNotificationsForLoggedInUser)).unreadNotificationCount
  expect(await unread()).toBe(count)
  await ask('ben', UpdateHasUnreadMessages, { threadId: _id, hasUnreadMessages: false })
  expect(await unread()).toBe(0)
  await set({ channel: channel === 'PUSH' ? 'PUBSUB' : 'PUSH' })
  expect((await inbox('ben'))[0]!.currentUserNotificationLevel).toBe('OFF')
})

test('messages create one notification per conversation, unless it is muted', async () => {
  const { _id } = await talk(['anna', 'ben'])
  const notificationsOfBen = async () => (await ask('ben', GetNotificationsForLoggedInUser)).notificationsForLoggedInUser!
  await say('anna', _id, 'First')
  const { _id: messageId } = await say('anna', _id, 'Second')
  expect(await notificationsOfBen()).toMatchObject([
    { messageDetails: { subtitle: 'anna', body: 'Second', cta: { link: `/messages/${_id}` } }, eventDetails: { action: 'newMessage' } },
  ])
  await ask('anna', DeleteMessage, { messageId })
  expect(await notificationsOfBen()).toEqual([])

  const mute = async (set: boolean, ...channels: NotificationChannelType[]) => {
    const setting = { category: 'newMessage', _id, collection: 'MESSAGE_THREAD', level: 'OFF', set } as const
    for (const channel of channels) await ask('ben', SnoozeMessageThread, { input: { ...setting, channel } })
  }
  const level = async () => (await inbox('ben'))[0]!.currentUserNotificationLevel
  await mute(true, 'PUSH')
  expect(await level()).toBe('OFF')
  await mute(false, 'PUSH')
  expect(await level()).toBe('ON')
  await mute(true, 'PUSH', 'PUBSUB')
  await say('anna', _id, 'Hello?')
  expect(await notificationsOfBen()).toEqual([])
  await mute(false, 'PUSH', 'PUBSUB')
  await say('anna', _id, 'There you are')
  expect(await notificationsOfBen()).toHaveLength(1)
})

test('a report on a message is only shown to the person who made it, even if its author is a super admin', async () => {
  users.update('anna', { isUserSuperAdmin: true })
  const { _id: threadId } = await talk(['anna', 'ben'])
  const { _id } = await say('anna', threadId, 'Rude')
  const report = (userId: string) =>
    ask(userId, ReportViolation, { input: { subjectId: _id, subjectType: 'MESSAGE', violation: 'GROUP_POLICY', description: 'Rude' } })
  await expect(report('cleo')).rejects.toThrow('nothing to report')
  expect(await report('ben')).toMatchObject({ reportViolation: { subject: { __typename: 'Message' }, reporter: { _id: 'ben' } } })
  const reports = async (who: string) => (await read(who, threadId)).messages![0]!.userReportedViolations
  expect([await reports('anna'), await reports('ben')]).toMatchObject([[], [{ reporter: { _id: 'ben' } }]])
})

test('nobody can join a conversation by its link if they have blocked a participant or were blocked by one', async () => {
  const join = (who: string, messageThreadId: string) => ask(who, AddUserToMessageThread, { messageThreadId })
  const { _id: annasThread } = await talk(['anna', 'ben'], 'Plans')
  const { _id: cleosThread } = await talk(['cleo', 'ben'], 'Others')
  setMark('block', 'anna', 'cleo')
  await expect(join('cleo', annasThread)).rejects.toThrow('not joinable')
  await expect(join('anna', cleosThread)).rejects.toThrow('not joinable')
  setMark('block', 'anna', 'cleo', false)
  await join('cleo', annasThread)
})

const setParticipants = (by: string, threadId: string, ...participants: string[]) =>
  ask(by, UpdateMessageThread, { input: { threadId, participants } })

test("guests can't remove anybody from a conversation, and nobody can remove the person who started it", async () => {
  const { _id: threadId } = await talk(['anna', 'ben'], 'Plans')
  const join = async (who?: string) =>
    (await ask(who, AddUserToMessageThread, { messageThreadId: threadId, ephemeralUserName: 'Dora' })).addUserToMessageThread!
  const dora = readToken((await join()).ephemeralUserToken!)!
  await join('cleo')
  await expect(setParticipants(dora, threadId, dora)).rejects.toThrow('account of their own')
  await expect(setParticipants('cleo', threadId, 'cleo')).rejects.toThrow('The person who started')
  for (const who of [dora, 'cleo']) {
    await ask(who, DeleteMessageThread, { threadId })
    expect([await inbox(who), await inbox('ben')]).toMatchObject([[], [{ _id: threadId }]])
  }
})

test("open pages list people as soon as they join a conversation by its link, except for a group's chat", async () => {
  const group = makeGroup({ protectionLevel: 'public', groupChatroom: true }, { anna: 'admin' })
  const { _id: messageThreadId } = await talk(['anna', 'ben'], 'Plans')
  const anna = await collectEvents('anna', OnNewMessageOnThread, { userId: 'anna' })
  await ask('cleo', AddUserToMessageThread, { messageThreadId })
  await ask('cleo', AddUserToMessageThread, { messageThreadId: threads.first({ group: group._id })!._id })
  await waitForEvents()
  expect(anna.map(({ newMessageOnThread }) => newMessageOnThread?.participants?.length)).toEqual([3])
})

test('an edit of a conversation keeps people whom the form did not show', async () => {
  const before = ['anna', 'ben']
  const { _id: threadId } = await talk(before, 'Plans')
  await ask('cleo', AddUserToMessageThread, { messageThreadId: threadId })
  await ask('anna', UpdateMessageThread, { input: { threadId, participants: ['anna'], displayName: 'Trip' }, before })
  expect([await inbox('ben'), await inbox('cleo')]).toMatchObject([[], [{ displayName: 'Trip' }]])
})

test('a person removed from a conversation can only be added again by the remover or the person who started it', async () => {
  const { _id: threadId } = await talk(['anna', 'ben', 'cleo'], 'Plans')
  const join = (who: string) => ask(who, AddUserToMessageThread, { messageThreadId: threadId })
  await setParticipants('ben', threadId, 'anna', 'ben')
  await expect(join('cleo')).rejects.toThrow('not joinable')
  await setParticipants('ben', threadId, 'anna', 'ben', 'cleo')
  await setParticipants('anna', threadId, 'anna', 'ben')
  await expect(setParticipants('ben', threadId, 'anna', 'ben', 'cleo')).rejects.toThrow('Somebody has removed this person')
  await setParticipants('anna', threadId, 'anna', 'ben', 'cleo')
  // Unlike a removed person, somebody who left can join again by the link.
  await setParticipants('cleo', threadId, 'anna', 'ben')
  await join('cleo')
  await ask('anna', DeleteMessageThread, { threadId })
  expect(await inbox('ben')).toEqual([])
})

test('once the person who started a conversation has left, any participant can add removed people again', async () => {
  users.insert({ _id: 'dora', type: 'normal', profile: { full_name: 'dora' }, created: 0 })
  const { _id: threadId } = await talk(['anna', 'ben', 'cleo', 'dora'], 'Plans')
  await setParticipants('ben', threadId, 'anna', 'ben', 'cleo')
  await expect(setParticipants('cleo', threadId, 'anna', 'ben', 'cleo', 'dora')).rejects.toThrow('Somebody has removed this person')
  await setParticipants('anna', threadId, 'ben', 'cleo')
  await setParticipants('cleo', threadId, 'ben', 'cleo', 'dora')
  expect(await inbox('dora')).toMatchObject([{ _id: threadId }])
})

test('nobody can start a conversation with a person who has blocked them, or with a child they have no connection to', async () => {
  const { _id: threadId } = await talk(['anna', 'ben'])
  await ask('ben', DeleteMessageThread, { threadId })
  await say('anna', threadId, 'Are you there?')
  expect(await inbox('ben')).toMatchObject([{ participants: [{}, { hasUnreadMessages: true }] }])
  await ask('ben', DeleteMessageThread, { threadId })
  setMark('block', 'ben', 'anna')
  await expect(talk(['anna', 'ben'])).rejects.toThrow("can't send messages to this person")
  await expect(say('anna', threadId, 'Hello?')).rejects.toThrow("can't send messages to this person")
  expect(await inbox('ben')).toEqual([])

  users.insert({ _id: 'mika', type: 'child', guardian: 'cleo', profile: { full_name: 'mika' }, created: 0 })
  await expect(talk(['ben', 'mika'])).rejects.toThrow("can't send messages to this person")
  expect((await talk(['cleo', 'mika'])).participants).toHaveLength(2)
})

test("an uploaded file can't be attached to another message", async () => {
  const { _id: threadId } = await talk(['anna', 'ben'])
  const { attachment } = await say('anna', threadId, null, { attachment: { type: 'document', title: 'Map', link: '/files/a/map.pdf' } })
  await expect(say('ben', threadId, null, { attachmentUrl: attachment!.url })).rejects.toThrow("can't be shared")
})

test("a group's members are in its chat, and its admins also in the admin chat, except people who have left the chat", async () => {
  const group = makeGroup(
    { protectionLevel: 'private', groupChatroom: true, adminChatroom: true },
    { anna: 'admin', ben: 'member', cleo: 'requested' },
  )
  const namesOf = async (userId: string) => (await inbox(userId)).map(({ displayName }) => displayName).sort()
  expect(await namesOf('anna')).toEqual(['Hikers', 'Hikers (administrators)'])
  expect(await namesOf('ben')).toEqual(['Hikers'])
  expect(await namesOf('cleo')).toEqual([])
  const [chat] = await inbox('ben')
  await expect(ask('anna', DeleteMessageThread, { threadId: chat!._id })).rejects.toThrow('stays with the group')

  // Members who leave the chat stay out of it until they have left the group and joined it again.
  await ask('ben', UpdateMessageThread, { input: { threadId: chat!._id, participants: ['anna'] } })
  syncGroupChats(group)
  expect(await namesOf('ben')).toEqual([])
  memberships.remove(pairId(group._id, 'ben'))
  syncGroupChats(group)
  memberships.insert({ _id: pairId(group._id, 'ben'), group: group._id, user: 'ben', standing: 'member', since: 0 })
  syncGroupChats(group)
  expect(await namesOf('ben')).toEqual(['Hikers'])
  // The chats stay when the group becomes a template, but a new template gets none.
  syncGroupChats({ ...group, isTemplate: true })
  expect(await namesOf('anna')).toEqual(['Hikers', 'Hikers (administrators)'])
  for (const { _id } of threads.list({ group: group._id })) threads.remove(_id)
  syncGroupChats({ ...group, isTemplate: true })
  expect(threads.list({ group: group._id })).toEqual([])
})

test('the inbox lists only the first participants of a large chat, but always includes the viewer', async () => {
  const crowd = Array.from({ length: 250 }, (_, n) => users.insert({ type: 'normal', profile: {}, created: n })._id)
  makeGroup({ groupChatroom: true }, Object.fromEntries([...crowd, 'anna'].map((name) => [name, 'member'])))
  for (const reader of ['anna', ...crowd.slice(-20)]) {
    const [chat] = await inbox(reader)
    expect(chat!.participants!.filter(({ user }) => user!._id === reader)).toHaveLength(1)
    expect([chat!.totalParticipants, chat!.participants!.length < 250]).toEqual([251, true])
  }
})

test.each(['private', 'public'] as const)(
  'members of a %s group who have left its chat can return to it, until it is turned off',
  async (protectionLevel) => {
    const group = makeGroup({ protectionLevel, groupChatroom: true }, { anna: 'admin', ben: 'member' })
    const hasChatLink = async (who: string) => (await ask(who, GroupDashboard, { _id: group._id })).groupById!.chatroom !== null
    const [chat] = await inbox('ben')
    expect([await hasChatLink('ben'), await hasChatLink('cleo')]).toEqual([true, false])
    await ask('ben', UpdateMessageThread, { input: { threadId: chat!._id, participants: ['anna'] } })
    expect([await hasChatLink('ben'), await inbox('ben')]).toEqual([true, []])
    await ask('ben', AddUserToMessageThread, { messageThreadId: chat!._id })
    expect(await inbox('ben')).toHaveLength(1)
    await ask('anna', UpdateGroup, { input: { _id: group._id, settings: { groupChatroom: false } } })
    expect([await hasChatLink('anna'), await hasChatLink('ben')]).toEqual([false, false])
    await expect(ask('ben', AddUserToMessageThread, { messageThreadId: chat!._id })).rejects.toThrow('not joinable')
  },
)

test("a child who has left the chat of a closed group can return to it, but can't join the chat of an open group", async () => {
  users.insert({ _id: 'kim', type: 'child', guardian: 'anna', profile: { full_name: 'kim' }, created: 0 })
  const [closed, open] = (['secret', 'public'] as const).map((protectionLevel) => {
    const group = makeGroup({ protectionLevel, groupChatroom: true }, { anna: 'admin', ben: 'member', kim: 'member' })
    return threads.first({ group: group._id })!._id
  }) as [string, string]
  await ask('kim', UpdateMessageThread, { input: { threadId: closed, participants: ['anna', 'ben'] } })
  expect(await inbox('kim')).toEqual([])
  await ask('kim', AddUserToMessageThread, { messageThreadId: closed })
  expect(await inbox('kim')).toMatchObject([{ _id: closed }])
  await expect(ask('kim', AddUserToMessageThread, { messageThreadId: open })).rejects.toThrow('not joinable')
})

test('admins who have left the admin chat can return to it, and nobody else can join it', async () => {
  const group = makeGroup({ protectionLevel: 'public', adminChatroom: true }, { anna: 'admin', ben: 'member' })
  const [chat] = await inbox('anna')
  await ask('anna', UpdateMessageThread, { input: { threadId: chat!._id, participants: [] } })
  expect((await ask('anna', GroupDashboard, { _id: group._id })).groupById!.adminChatroom).toMatchObject({ _id: chat!._id })
  for (const who of ['ben', 'cleo', undefined])
    await expect(ask(who, AddUserToMessageThread, { messageThreadId: chat!._id, ephemeralUserName: 'Eve' })).rejects.toThrow('not joinable')
  await ask('anna', AddUserToMessageThread, { messageThreadId: chat!._id })
  expect(await inbox('anna')).toHaveLength(1)
})

test.each<[string, boolean, GroupRecord['settings'] | 'direct' | 'chat']>([
  ['a direct conversation', false, 'direct'],
  ['a named conversation', true, 'chat'],
  ['the chat of a public group', true, { protectionLevel: 'public' }],
  ['the chat of a public group that used to require approval', true, { protectionLevel: 'public', approvalRequired: true }],
  ['the chat of a private group', false, { protectionLevel: 'private' }],
  ['the chat of a secret group', false, { protectionLevel: 'secret' }],
])('visitors can join %s by its link: %s', async (_name, isOpenToJoin, kind) => {
  if (typeof kind === 'object') makeGroup({ ...kind, groupChatroom: true }, { anna: 'admin' })
  else await talk(['anna', 'ben'], kind === 'direct' ? undefined : 'Plans')
  const thread = threads.first({})!
  await say('anna', thread._id, 'For us')

  const { getMessageThread } = await ask(undefined, GetMessageThread, { threadId: thread._id })
  if (typeof kind === 'object' && kind.protectionLevel === 'secret') expect(getMessageThread).toBe(null)
  else
    expect(getMessageThread).toMatchObject({
      isOpenToJoin,
      messages: { messages: [] },
      participants: isOpenToJoin ? [{}, ...(kind === 'chat' ? [{}] : [])] : null,
    })

  const visitor = { messageThreadId: thread._id, groupId: thread.group, ephemeralUserName: 'Dora' }
  if (!isOpenToJoin) {
    for (const userId of [undefined, 'cleo'])
      await expect(ask(userId, AddUserToMessageThread, { ...visitor, userId })).rejects.toThrow('not joinable')
    return
  }
  await expect(ask('cleo', AddUserToMessageThread, { ...visitor, userId: 'ben' })).rejects.toThrow('for themselves')
  await expect(ask(undefined, AddUserToMessageThread, { ...visitor, ephemeralUserName: ' ' })).rejects.toThrow('Name is required')
  const { addUserToMessageThread } = await ask(undefined, AddUserToMessageThread, visitor)
  const dora = readToken(addUserToMessageThread!.ephemeralUserToken!)!
  expect(await inbox(dora)).toHaveLength(1)
  if (thread.group) expect(memberships.get(pairId(thread.group, dora))?.standing).toBe('member')
})

test("a conversation can't be joined by its link while a person is removed from it or blocked by a participant", async () => {
  const { _id: threadId } = await talk(['anna', 'ben', 'cleo'], 'Plans')
  const change = (participants: string[]) => ask('anna', UpdateMessageThread, { input: { threadId, participants } })
  const visit = () => ask(undefined, AddUserToMessageThread, { messageThreadId: threadId, ephemeralUserName: 'Dora' })
  await change(['anna', 'ben'])
  await expect(visit()).rejects.toThrow('not joinable')
  expect((await ask(undefined, GetMessageThread, { threadId })).getMessageThread).toMatchObject({ isOpenToJoin: false, participants: null })
  await change(['anna', 'ben', 'cleo'])
  expect((await visit()).addUserToMessageThread!.ephemeralUserToken).toBeTruthy()
  setMark('block', 'anna', 'cleo')
  await expect(visit()).rejects.toThrow('not joinable')
})

test("strangers can't join a child's conversation by the link, even after the child's guardian has left it", async () => {
  users.insert({ _id: 'kim', type: 'child', guardian: 'anna', profile: { full_name: 'kim' }, created: 0 })
  const { _id: threadId } = await talk(['anna', 'kim', 'ben'], 'Birthday')
  const join = (who: string) => ask(who, AddUserToMessageThread, { messageThreadId: threadId })
  await ask('anna', UpdateMessageThread, { input: { threadId, participants: ['kim', 'ben'] } })
  await expect(join('cleo')).rejects.toThrow('not joinable')
  await join('anna')
  expect((await read('kim', threadId)).messages).toEqual([])
})

test("while their guardian's account is deactivated, a child can only talk to strangers in a secret group that has another admin", async () => {
  users.insert({ _id: 'kim', type: 'child', guardian: 'anna', profile: { full_name: 'kim' }, created: 0 })
  users.insert({ _id: 'dora', type: 'normal', profile: {}, created: 0 })
  makeGroup({ protectionLevel: 'secret', groupChatroom: true }, { anna: 'admin', dora: 'admin', cleo: 'member', kim: 'member' })
  const { _id: threadId } = await talk(['anna', 'kim', 'ben'], 'Birthday')
  await ask('anna', 'mutation { deactivateAccount }')
  await say('ben', threadId, 'Are you alone?')
  await expect(read('kim', threadId)).rejects.toThrow('not part of this conversation')
  expect(await inbox('kim')).toMatchObject([{ threadType: 'OFFICIAL_GROUP_CHAT' }])
  await ask('dora', 'mutation { deactivateAccount }')
  expect(await inbox('kim')).toEqual([])
  await ask('anna', 'mutation { reactivateAccount }')
  expect((await read('kim', threadId)).messages).toHaveLength(1)
})
