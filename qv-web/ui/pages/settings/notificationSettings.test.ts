import type { NotificationChannel, NotificationType } from 'qv-core/graphql/generated/schemaTypes'
import type { UserNotificationSettingsFragment } from 'qv-core/graphql/notification/generated/fragments'
import { expect, test } from 'vitest'
import { snoozeExpiry } from '../../components/notification/muteSettings'
import { settingsFor, summarizeNotificationChannels } from './notificationSettings'

const CATEGORIES: NotificationType[] = ['requestConnection', 'disconnect']

const setting = (type: string, ...channels: Partial<NotificationChannel>[]) => ({ type, channels })
const summarize = (...settings: object[]) =>
  summarizeNotificationChannels(settings as UserNotificationSettingsFragment['notificationSettings'], CATEGORIES)

const ben = { _id: 'ben', level: 'OFF', collection: 'USER' } as const

test.each([
  ['missing settings', [], { push: false, pubsub: false, streams: [] }],
  ['settings of another category', [setting('newMessage', { type: 'PUSH', level: 'ON' })], { push: false, pubsub: false, streams: [] }],
  [
    'settings with one category turned on',
    [setting('requestConnection', { type: 'PUSH', level: 'OFF' }), setting('disconnect', { type: 'PUSH', level: 'ON' })],
    { push: true, pubsub: false, streams: [] },
  ],
  [
    'settings for a single record in two categories',
    [
      setting('requestConnection', { type: 'PUSH', streams: [ben] }, { type: 'PUBSUB', level: 'ON', streams: [ben] }),
      setting('disconnect', { type: 'PUSH', streams: [ben] }),
    ],
    {
      push: false,
      pubsub: true,
      streams: [
        { ...ben, category: 'requestConnection' },
        { ...ben, category: 'disconnect' },
      ],
    },
  ],
])('the notification page summarizes %s', (_, settings, summary) => {
  expect(summarize(...settings)).toEqual(summary)
})

test('snoozed notifications return after exactly one day', () => {
  expect(snoozeExpiry(1, 1_700_000_000_999)).toBe('1700086400')
})

test('turning off all notifications turns them off in every category, in the app and on devices', () => {
  expect(settingsFor.allChannels(CATEGORIES, false).map(({ channel, category, level }) => `${channel} ${category} ${level}`)).toEqual([
    'PUBSUB requestConnection OFF',
    'PUBSUB disconnect OFF',
    'PUSH requestConnection OFF',
    'PUSH disconnect OFF',
  ])
})

test.each([
  ['one of its channels', 'ON', [undefined, undefined]],
  ['no channel', 'OFF', ['ON', 'ON']],
] as const)('a conversation that is no longer snoozed sends notifications again, with its category on for %s', (_, level, levels) => {
  const settings = [setting('newMessage', { type: 'PUSH', level: 'OFF' }, { type: 'PUBSUB', level })]
  const thread = { _id: 't', level: 'OFF', collection: 'MESSAGE_THREAD', category: 'newMessage' } as const
  const sent = settingsFor.unsnooze(thread, settings as UserNotificationSettingsFragment['notificationSettings'])
  expect(sent.map(({ set, level }) => (set ? level : undefined))).toEqual(levels)
})
