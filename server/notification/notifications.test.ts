import {
  AddAdminAnnouncement,
  BulkSetUserNotificationSettings,
  MarkNotificationsRead,
} from 'qv-core/graphql/notification/generated/mutations'
import { GetNotificationsForLoggedInUser } from 'qv-core/graphql/notification/generated/queries'
import { OnUnreadNotifications, onNotificationAdded } from 'qv-core/graphql/notification/generated/subscriptions'
import { NOTIFICATION_ACTIONS, NOTIFICATION_ACTIONS_BY_TARGET } from 'qv-core/rules/notifications'
import { beforeEach, expect, test } from 'vitest'
import { setMark } from '../card/marks'
import { addCard, removeCard } from '../card/tree'
import { runAsCaller } from '../http/caller'
import { openDatabase } from '../store/database'
import { cardRoles, cards, groups, memberships, pairId, type Standing, users } from '../store/records'
import { ask, collectEvents, waitForEvents } from '../testing/api'
import { levelFor, settingsOf } from './levels'
import { notifications } from './notificationRecords'
import { notify } from './notify'
import { templates } from './templates'

const join = (user: string, standing: Standing) => {
  memberships.remove(pairId('g', user))
  memberships.insert({ _id: pairId('g', user), group: 'g', user, standing, since: 0 })
}

beforeEach(() => {
  openDatabase(':memory:')
  for (const name of ['anna', 'ben', 'cleo']) users.insert({ _id: name, type: 'normal', profile: { full_name: name }, created: 0 })
  groups.insert({ _id: 'g', username: 'g', profile: { full_name: 'Hikers' }, settings: {}, shelf: 's', created: 0, active: 0 })
  cards.insert({ _id: 's', url: 'shelf', type: 'shelf', title: 'Trails', parent: null, shelf: 's', group: 'g', author: null })
  join('anna', 'admin')
})

const noticesOf = async (userId: string, page?: object) =>
  (await ask(userId, GetNotificationsForLoggedInUser, page)).notificationsForLoggedInUser!
const linkFor = async (userId: string) => (await noticesOf(userId))[0]!.messageDetails!.cta!.link
const person = (id: string) => users.get(id)!

test('a notification reaches its recipient, live and in the list', async () => {
  const events = await collectEvents('ben', onNotificationAdded, { userId: 'ben' })
  await expect(collectEvents('cleo', onNotificationAdded, { userId: 'ben' })).rejects.toThrow('somebody else')
  notify('requestConnection', ['ben', 'anna', 'ben'], { actor: person('anna') })
  await waitForEvents()
  const notices = await noticesOf('ben')
  expect(events.map(({ notificationAdded }) => notificationAdded)).toEqual(notices)
  expect(notices).toMatchObject([
    {
      currentUserReadCount: 0,
      messageDetails: { body: '**anna** would like to connect with you.', cta: { label: 'View', link: '/u/anna' } },
    },
  ])
  expect(await noticesOf('anna')).toEqual([])

  const read = [notices[0]!._id, 'gone']
  expect((await ask('cleo', MarkNotificationsRead, { read })).markNotificationsRead).toEqual([])
  expect((await ask('ben', MarkNotificationsRead, { read })).markNotificationsRead).toMatchObject([{ currentUserReadCount: 1 }])
})

test('the unread count is published to all devices, and all notifications can be marked as read at once', async () => {
  const events = await collectEvents('ben', OnUnreadNotifications)
  for (let index = 0; index < 35; index++) notify('adminAnnouncement', ['ben', 'cleo'], { card: cards.get('s')!, text: `No ${index}` })
  expect((await ask('ben', GetNotificationsForLoggedInUser)).unreadNotificationCount).toBe(35)
  expect((await ask('ben', MarkNotificationsRead)).markNotificationsRead).toHaveLength(35)
  await waitForEvents()
  expect(events.at(-1)!.unreadNotifications).toMatchObject({ count: 0, read: { length: 35 } })
  expect((await ask('cleo', GetNotificationsForLoggedInUser)).unreadNotificationCount).toBe(35)
})

test('voting again after withdrawing a vote sends no second notification', async () => {
  const vote = () => notify('voteAdded', ['ben'], { actor: person('anna'), card: cards.get('s')! })
  vote()
  const [first] = await noticesOf('ben')
  await ask('ben', MarkNotificationsRead, { read: [first!._id] })
  vote()
  expect(await noticesOf('ben')).toMatchObject([{ _id: first!._id, currentUserReadCount: 1 }])
})

test('notifications are paged by offset, 30 at a time', async () => {
  for (let index = 0; index < 35; index++) notify('adminAnnouncement', ['ben'], { card: cards.get('s')!, text: `No ${index}` })
  const pages = [...(await noticesOf('ben')), ...(await noticesOf('ben', { limit: 30, offset: 30 }))]
  expect(pages.map(({ messageDetails }) => messageDetails!.body!.split(' ').at(-1))).toEqual(
    Array.from({ length: 35 }, (_, index) => `${34 - index}`),
  )
})

test('users get no notifications from people they have blocked', async () => {
  setMark('block', 'ben', 'anna')
  notify('requestConnection', ['ben'], { actor: person('anna') })
  expect(await noticesOf('ben')).toEqual([])
})

test('the notification about a request has buttons until the request is answered', async () => {
  const group = groups.get('g')!
  const open = 'custom:groupAccessRequest:{"_id":"ben","groupId":"g","role":"member"}'
  join('ben', 'requested')
  notify('groupAccessRequest', ['anna'], { actor: person('ben'), group })
  expect(await linkFor('anna')).toBe(open)
  join('ben', 'member')
  expect(await linkFor('anna')).toBe('custom:groupAccessRequest:{"approved":true}')
  memberships.remove(pairId('g', 'ben'))
  expect(await linkFor('anna')).toBe('/g/g')

  join('cleo', 'invited')
  notify('groupInviteRequest', ['cleo'], { actor: person('anna'), group, role: 'admin' })
  expect(await linkFor('cleo')).toBe('custom:groupInviteRequest:{"_id":"cleo","groupId":"g","role":"admin"}')
})

test('a notification about a deleted card has no buttons', async () => {
  notify('cardAccessRequest', ['ben'], { actor: person('anna'), card: cards.get('s')!, role: 'view' })
  expect(await linkFor('ben')).toContain('custom:')
  cards.remove('s')
  expect(await linkFor('ben')).toBe('/notifications')
})

test('notifications that quote a post are hidden when it is deleted', async () => {
  const chapter = cards.get('s')!
  const card = addCard({ type: 'text', body: 'Ring 07700 900123', author: 'ben' }, chapter)
  notify('attachedCardToChapter', ['cleo'], { actor: person('ben'), card, chapter, group: null })
  notify('notifyGroupsOfTarget', ['cleo'], { actor: person('anna'), card })
  expect(await noticesOf('cleo')).toHaveLength(2)
  removeCard(card)
  expect(await noticesOf('cleo')).toEqual([])
})

test('an announcement reaches all members of a group, and only its admins can send it', async () => {
  join('ben', 'member')
  // Cleo may read the library that contains the group, but not the group.
  const { _id: library } = addCard({ type: 'library', url: 'library' })
  cards.update('s', { parent: library })
  cardRoles.insert({ _id: pairId(library, 'cleo'), card: library, user: 'cleo', role: 'view' })
  await expect(ask('ben', AddAdminAnnouncement, { cardUrl: 'shelf', message: 'Hi' })).rejects.toThrow('Only administrators')
  await ask('anna', AddAdminAnnouncement, { cardUrl: 'shelf', message: 'We leave at *eight*.' })
  expect((await noticesOf('ben')).map(({ messageDetails }) => messageDetails!.body)).toEqual(['**Trails**: We leave at *eight*.'])
  expect(await noticesOf('cleo')).toEqual([])
})

test('notification levels can be set for a channel, for one record, and for a limited time', async () => {
  const set = async (setting: object) => {
    const settings = { settings: [{ category: 'adminAnnouncement' as const, channel: 'PUBSUB' as const, ...setting }] }
    await ask('ben', BulkSetUserNotificationSettings, { settings })
    return levelFor('ben', 'adminAnnouncement', 's', 'PUBSUB')
  }
  const record = { _id: 's', collection: 'CONTENT_CARD' }
  const inAnHour = Math.floor(Date.now() / 1000) + 3600
  expect(levelFor('ben', 'adminAnnouncement', 's', 'PUBSUB')).toBe('ON')
  expect(await set({ level: 'OFF', set: true })).toBe('OFF')
  expect(await set({ level: 'ON', set: true })).toBe('ON')
  expect(await set({ level: 'OFF' })).toBe('OFF')
  expect(await set({ ...record, level: 'ON', set: true, expiry: `${inAnHour}` })).toBe('ON')
  expect(await set({ ...record, level: 'ON', set: true, expiry: new Date(0).toISOString() })).toBe('OFF')
  // "Snooze for 24 hours" silences the whole category if the notification isn't about a particular record.
  expect(await set({ level: 'OFF', set: true, expiry: new Date(0).toISOString() })).toBe('ON')
  expect(await set({ level: 'ON', set: true })).toBe('ON')
  expect(await set({ ...record, level: 'OFF', set: true })).toBe('OFF')

  const events = await collectEvents('ben', onNotificationAdded, { userId: 'ben' })
  notify('adminAnnouncement', ['ben'], { card: cards.get('s')!, text: 'Quiet' })
  await waitForEvents()
  expect(events).toEqual([])
  expect(await noticesOf('ben')).toEqual([])

  const channel = () =>
    settingsOf('ben')
      .find(({ type }) => type === 'adminAnnouncement')!
      .channels!.find(({ type }) => type === 'PUBSUB')
  expect(channel()).toEqual({ type: 'PUBSUB', level: 'ON', streams: [{ ...record, level: 'OFF', expiry: null }] })
  expect(await set({ _id: 's' })).toBe('ON')
  expect(channel()).toEqual({ type: 'PUBSUB', level: 'ON', streams: [] })
})

test('the settings list every type of notification, except those about applications, closed postings and recommended content', () => {
  const offered = Object.values(NOTIFICATION_ACTIONS_BY_TARGET).flatMap((keys) => keys.map((key): string => NOTIFICATION_ACTIONS[key]))
  const missed = Object.keys(templates).filter((action) => !offered.includes(action))
  expect(missed, 'missing in qv-core/rules/notifications.ts').toEqual([
    'notifyGroupsOfTarget',
    'newApplication',
    'applicationAccepted',
    'applicationRejected',
    'postingClosed',
  ])
})

test('notifications about anonymous posts are rate limited too', () => {
  const card = cards.insert({ url: 'rain', type: 'text', parent: 's', shelf: 's', author: 'cleo', isAnonymous: true })
  runAsCaller('somebody', () => {
    for (let time = 0; time < 40; time++) notify('CREATE', ['ben'], { actor: null, card })
  })
  expect(notifications.count({ user: 'ben' })).toBe(30)
})
